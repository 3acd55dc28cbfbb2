#pragma once
#include "engine/container/Template.h"
#include "engine/scene/Component.h"
#include "reactive/Event.h"

class IDismissableUIElement;
class SubCanvas;

// Covers the screen below its content. A tap beside the content closes it.
class UIDismissableFullscreenOverlay final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    SceneObject* Center = nullptr; // set by the template, like the next one: the content comes there
    SubCanvas* Canvas = nullptr;

    Event<UIDismissableFullscreenOverlay&> OnDismissedOverlay;
    bool Dismissable = true; // by a tap

    void Configure(SceneObject& content, int sortingOrder, bool destroyContentOnDismiss);
    SceneObject* Content() const { return _content.Get(); }
    int SortingOrder() const;

    void Tap(); // beside the content
    void Dismiss();

    void OnDestroy() override { _contentDismissed.Dispose(); }

private:
    Handle<SceneObject> _content;
    Handle<IDismissableUIElement> _dismissableContent;
    Disposable _contentDismissed;
    bool _destroyContentOnDismiss = true;
};

Template UIDismissableFullscreenOverlayTemplate();
