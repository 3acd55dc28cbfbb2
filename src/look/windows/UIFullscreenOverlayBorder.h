#pragma once
#include "engine/container/Template.h"
#include "engine/scene/Component.h"
#include "reactive/Event.h"

class Button;

// A frame around the whole screen that shows one thing at a time, with a button that closes it.
class UIFullscreenOverlayBorder final : public Component
{
public:
    static constexpr bool NeedsRect = true;
    enum class DismissBehaviourType { Destroy, SetInactive };

    DismissBehaviourType DismissBehaviour = DismissBehaviourType::Destroy; // set by the template, like what follows
    Button* OverlayDismissButton = nullptr;
    SceneObject* ContentParent = nullptr;
    Event<> OnDismissed;

    void SetContent(SceneObject& content); // in place of the one before
    void RemoveContent();                  // which then stands at the root of its scene
    void Dismiss();

    void Inject(Container& services) override;

private:
    Handle<SceneObject> _content;
};

// To be copied below a canvas.
Template UIFullscreenOverlayBorderTemplate(UIFullscreenOverlayBorder::DismissBehaviourType behaviour = {});
