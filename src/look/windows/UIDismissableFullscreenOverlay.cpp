#include "look/windows/UIDismissableFullscreenOverlay.h"

#include "engine/ui/AfterImage.h"
#include "engine/ui/Button.h"
#include "engine/ui/Calm.h"
#include "engine/ui/Image.h"
#include "engine/ui/SubCanvas.h"
#include "look/Build.h"
#include "look/motion/UIAnimators.h"
#include "look/windows/IDismissableUIElement.h"

void UIDismissableFullscreenOverlay::Configure(SceneObject& content, int sortingOrder, bool destroyContentOnDismiss)
{
    _content = content;
    _destroyContentOnDismiss = destroyContentOnDismiss;
    Canvas->SortingOrder = sortingOrder;
    content.SetParent(Center);
    content.SetLocalScale({1, 1, 1});
    _dismissableContent = content.Get<IDismissableUIElement>();
    if (_dismissableContent)
        _contentDismissed = _dismissableContent->OnDismissed.Subscribe([this] { Dismiss(); });
}

int UIDismissableFullscreenOverlay::SortingOrder() const
{
    return Canvas->SortingOrder;
}

void UIDismissableFullscreenOverlay::Tap()
{
    if (!Dismissable || (_content && Calm::IsAwaited(*_content)))
        return;
    PlaySound(Object(), "back");
    if (_dismissableContent)
        _dismissableContent->Dismiss();
    else
        Dismiss();
}

void UIDismissableFullscreenOverlay::Dismiss()
{
    _contentDismissed.Dispose();
    LeaveAfterImage(Object(), 1);
    if (_content && !_destroyContentOnDismiss) {
        _content->SetActive(false);
        _content->SetParent(Object().Parent(), SceneObject::Keep::WorldPlacement);
    }
    OnDismissedOverlay.Publish(*this);
    Object().Destroy();
}

Template UIDismissableFullscreenOverlayTemplate()
{
    return {"Overlay", [](SceneObject& object) {
                object.NeedRect().Fill();
                SubCanvas& canvas = object.Add<SubCanvas>();
                SceneObject& shade = object.AddChild("Shade");
                shade.Rect()->Fill();
                shade.Add<Image>().Tint = Look::Veil;
                shade.Add<Entrance>().Scale = 1;
                Button& button = shade.Add<Button>();
                SceneObject& center = AddSafeArea(object).AddChild("Center");
                center.Rect()->Fill();
                auto& overlay = object.Add<UIDismissableFullscreenOverlay>();
                overlay.Center = &center;
                overlay.Canvas = &canvas;
                button.OnPress.Subscribe([&overlay] { overlay.Tap(); });
            }};
}
