#include "look/windows/UIFullscreenOverlayBorder.h"

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "look/Build.h"

void UIFullscreenOverlayBorder::Inject(Container&)
{
    OverlayDismissButton->OnPress.Subscribe([this] { Dismiss(); });
}

void UIFullscreenOverlayBorder::SetContent(SceneObject& content)
{
    RemoveContent();
    _content = content;
    content.SetParent(ContentParent);
    content.SetLocalScale({1, 1, 1});
    content.SetLocalPosition({});
}

void UIFullscreenOverlayBorder::RemoveContent()
{
    if (_content)
        _content->SetParent(nullptr);
    _content = nullptr;
}

void UIFullscreenOverlayBorder::Dismiss()
{
    if (DismissBehaviour == DismissBehaviourType::SetInactive)
        Object().SetActive(false);
    else
        Object().Destroy();
    OnDismissed.Publish();
}

Template UIFullscreenOverlayBorderTemplate(UIFullscreenOverlayBorder::DismissBehaviourType behaviour)
{
    return {"Border", [behaviour](SceneObject& object) {
                object.NeedRect().Fill();
                AddSheet(object, "Frame", "Pictures/panels/panel").TakesHits = true;
                SceneObject& content = object.AddChild("Content");
                content.Rect()->Fill(24);
                Button& close = AddCloseButton(object);
                close.Rect().Place(Anchor::UpperRight, {-16, -16}, {Look::Thumb, Look::Thumb});
                auto& border = object.Add<UIFullscreenOverlayBorder>();
                border.DismissBehaviour = behaviour;
                border.OverlayDismissButton = &close;
                border.ContentParent = &content;
            }};
}
