#pragma once
#include "engine/animation/Animated.h"
#include "engine/draw/SpriteRenderer.h"
#include <string>
#include <string_view>

// Drawn characters: named runs of pictures, each with a pose that stretches it, so that few pictures come alive.
struct FlipBookPages {
    struct Page {
        PicturePtr Picture;
        float Seconds = 0.1f;
        Vector2 Stretch{1, 1}; // goes over smoothly into that of the next page
        float Rise = 0;        // above the ground, in heights of the picture
    };
    struct Run {
        std::string Name;
        std::vector<Page> Pages;
    };
    std::vector<Run> Runs;

    const Run* Find(std::string_view name) const;
};

// Shows a run of pictures on the sprite of its object. A negative x scale of the object mirrors them.
class FlipBook final : public Animated
{
public:
    explicit FlipBook(std::shared_ptr<const FlipBookPages> pages = nullptr) : Pages(std::move(pages)) {}

    std::shared_ptr<const FlipBookPages> Pages;
    float TimeScale = 1;

    void Play(const FlipBookPages::Run* run, bool isLooping); // from its first page
    bool Play(std::string_view name, bool isLooping);         // false: there is no such run
    bool IsFinished() const { return _isFinished; }           // never while it loops
    void SetTint(const Color& tint);

    void Awake() override;
    void Advance(float seconds) override;

private:
    void Show();

    Handle<SpriteRenderer> _sprite;
    const FlipBookPages::Run* _run = nullptr;
    std::size_t _page = 0;
    float _time = 0; // of the page
    bool _isLooping = false;
    bool _isFinished = false;
};
