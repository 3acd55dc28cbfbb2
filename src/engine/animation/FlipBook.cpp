#include "engine/animation/FlipBook.h"

const FlipBookPages::Run* FlipBookPages::Find(std::string_view name) const
{
    for (const Run& run : Runs)
        if (run.Name == name)
            return &run;
    return nullptr;
}

void FlipBook::Awake()
{
    _sprite = Object().Get<SpriteRenderer>();
    Show();
}

bool FlipBook::Play(std::string_view name, bool isLooping)
{
    const FlipBookPages::Run* run = Pages ? Pages->Find(name) : nullptr;
    if (run)
        Play(run, isLooping);
    return run != nullptr;
}

void FlipBook::Play(const FlipBookPages::Run* run, bool isLooping)
{
    _run = run && !run->Pages.empty() ? run : nullptr;
    _page = 0;
    _time = 0;
    _isLooping = isLooping;
    _isFinished = false;
    Show();
}

void FlipBook::SetTint(const Color& tint)
{
    if (_sprite)
        _sprite->Tint = tint;
}

void FlipBook::Advance(float seconds)
{
    if (!_run || _isFinished)
        return;
    _time += seconds * TimeScale;
    while (_time >= _run->Pages[_page].Seconds) {
        _time -= std::max(_run->Pages[_page].Seconds, 0.001f);
        if (_page + 1 < _run->Pages.size()) {
            _page++;
        } else if (_isLooping) {
            _page = 0;
        } else {
            _isFinished = true;
            _time = 0;
            break;
        }
    }
    Show();
}

void FlipBook::Show()
{
    if (!_run || !_sprite)
        return;
    const auto& pages = _run->Pages;
    const FlipBookPages::Page& page = pages[_page];
    const FlipBookPages::Page& next = pages[_page + 1 < pages.size() ? _page + 1 : _isLooping ? 0 : _page];
    float share = page.Seconds > 0 ? _time / page.Seconds : 0;
    _sprite->Picture = page.Picture;
    _sprite->Stretch = Lerp(page.Stretch, next.Stretch, share);
    _sprite->Rise = Lerp(page.Rise, next.Rise, share);
}
