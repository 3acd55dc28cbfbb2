#include "arena/effects/ManagedEffect.h"

#include "arena/effects/ArenaFeedback.h"
#include "base/Clock.h"
#include "engine/container/Container.h"

Template ManagedEffectTemplate()
{
    return {"Effect", [](SceneObject& object) { object.Add<ManagedEffect>().DestroysObject = true; }};
}

void ManagedEffect::Inject(Container& services)
{
    _feedback = &services.Get<ArenaFeedback>();
    _clock = &services.Get<Clock>();
}

void ManagedEffect::Begin(const Effect& effect, float radius, const Vector3& direction)
{
    _effect = &effect;
    _radius = radius;
    _direction = direction;
    _age = 0;
    _isFinishing = false;
    _next.clear();
    for (const Effect::Part& part : effect.Parts)
        _next.push_back(part.After);
    _waiting = int(_next.size());
}

void ManagedEffect::Finish()
{
    _isFinishing = true;
    for (std::size_t i = 0; i < _next.size(); ++i)
        if (_next[i] > _effect->Parts[i].After) {
            _next[i] = Never;
            --_waiting;
        }
}

// At most once in a frame comes each part, however long the frame was.
void ManagedEffect::Update()
{
    for (std::size_t i = 0; _waiting > 0 && i < _next.size(); ++i) {
        if (_next[i] == Never || _next[i] > _age)
            continue;
        const Effect::Part& part = _effect->Parts[i];
        _feedback->Show(*_effect, part, {Object().Position(), _radius, _direction});
        if (part.Every > 0 && !_isFinishing) {
            _next[i] = _age + (part.Everywhere ? part.Every / _radius : part.Every);
        } else {
            _next[i] = Never;
            --_waiting;
        }
    }
    _age += _clock->FrameTime();
    if (DestroysObject && _waiting == 0)
        Object().Destroy();
}
