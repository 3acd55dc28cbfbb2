#pragma once
#include "engine/sound/AudioClip.h"

// A piece of music. Each object is a piece of its own, whatever it plays.
class IMusicClip
{
public:
    virtual ~IMusicClip() = default;
    virtual AudioClipPtr Stinger() const = 0; // leads in, once; or none
    virtual AudioClipPtr Clip() const = 0;
};
using MusicClipPtr = std::shared_ptr<const IMusicClip>;

class MusicClip : public IMusicClip
{
public:
    explicit MusicClip(AudioClipPtr clip, AudioClipPtr stinger = nullptr)
        : _clip(std::move(clip)), _stinger(std::move(stinger))
    {
    }
    AudioClipPtr Stinger() const override { return _stinger; }
    AudioClipPtr Clip() const override { return _clip; }

private:
    AudioClipPtr _clip;
    AudioClipPtr _stinger;
};
