#pragma once
#include "engine/animation/Puppet.h"
#include "engine/animation/Timeline.h"

// Plays a motion on the puppet that it stands below.
class PuppetTimeline final : public Timeline
{
public:
    explicit PuppetTimeline(const PuppetMotion& motion) : _motion(motion), _duration(motion.Duration()) {}

    float Duration() const override { return _duration; }
    void Evaluate() override;

private:
    const PuppetMotion& _motion;
    float _duration;
    Handle<Puppet> _puppet;
};
