/*
 * Leads from a component to its scene and lets others tie work to its life: Token and Add make the
 * ties on first use, and EndTies cancels first, then disposes.
 */
#include "engine/scene/Component.h"
#include "engine/scene/Scene.h"

struct Component::Ties {
    CancelSource Ending;
    DisposableGroup Items;
};

Component::Component() = default;
Component::~Component() = default;

Scene& Component::GetScene() const
{
    return _object->GetScene();
}

UIRect& Component::Rect() const
{
    return _object->NeedRect();
}

void Component::SetEnabled(bool enabled)
{
    _enabled = enabled;
    GetScene()._hooks.Switch(*this);
}

void Component::Destroy()
{
    GetScene()._hooks.Destroy(*this);
}

Component::Ties& Component::NeedTies()
{
    if (!_ties) {
        _ties = std::make_unique<Ties>();
        // Ties first asked for after the end are ended at once, so a late Token is already
        // cancelled.
        if (_ended)
            EndTies();
    }
    return *_ties;
}

void Component::EndTies()
{
    // Noted even when there are no ties yet, as NeedTies looks at it later.
    _ended = true;
    if (!_ties)
        return;
    _ties->Ending.Cancel();
    _ties->Items.Dispose();
}

CancelToken Component::Token()
{
    return NeedTies().Ending.Token();
}

void Component::Add(Disposable item)
{
    NeedTies().Items.Add(std::move(item));
}
