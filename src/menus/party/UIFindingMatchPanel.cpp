#include "menus/party/UIFindingMatchPanel.h"

#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Calm.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/motion/UIAnimators.h"
#include "look/windows/UIDismissableOverlayMarker.h"

namespace
{
constexpr Vector2 PanelSize{616, 388};
constexpr float SpinnerSize = 132;
constexpr float SpinnerSpeed = 30; // degrees a second
} // namespace

void UIFindingMatchPanel::Inject(Container& services)
{
    _modals = &services.Get<ModalUI>();
    CancelButton->OnPress.Subscribe([this] { DismissModal(); });
}

void UIFindingMatchPanel::Show(bool isCancellable)
{
    CancelButton->Object().SetActive(isCancellable);
    if (Object().IsSwitchedOn())
        return;
    Overlay->RaiseOverlay();
    Object().SetActive(true);
    _modals->AddToModalList(*this);
}

void UIFindingMatchPanel::SetTitle(const std::string& title)
{
    TitleText->Set(title);
}

void UIFindingMatchPanel::Hide()
{
    if (!Object().IsSwitchedOn())
        return;
    _modals->RemoveFromModalList(*this);
    Overlay->DismissOverlay();
    Object().SetActive(false);
}

void UIFindingMatchPanel::DismissModal()
{
    if (!CancelButton->Object().IsSwitchedOn() || !MayDismissModal())
        return;
    Hide();
    OnPressedCancel.Publish();
}

bool UIFindingMatchPanel::MayDismissModal() const
{
    return !Calm::IsAwaited(Object());
}

UIFindingMatchPanel& AddFindingMatchPanel(SceneObject& canvas)
{
    SceneObject& made = canvas.AddChild("FindingMatch", [](SceneObject& object) {
        object.Rect()->SetSizeDelta(PanelSize);
        AddSheet(object, "Sheet", "Pictures/panels/panel").TakesHits = true;
        auto& panel = object.Add<UIFindingMatchPanel>();
        SceneObject& spinner = AddPicture(object, "Spinner", "Pictures/spinner", {}).Object();
        spinner.Rect()
            ->SetAnchor(Anchor::Upper)
            .SetAnchoredPosition({0, -112})
            .SetSizeDelta({SpinnerSize, SpinnerSize});
        spinner.Add<SimpleUITransformRotator>().Speed = SpinnerSpeed;
        panel.TitleText = &AddWords(object, "Title", "", 38);
        panel.TitleText->Rect().Place(Anchor::Upper, {0, -196}, {PanelSize.X - 48, 56});
        panel.CancelButton = &AddButton(object, "Cancel", Plate::Paper, "Cancel");
        panel.CancelButton->Rect().Place(Anchor::Lower, {0, 30}, {260, 92});
        panel.Overlay = &object.Add<UIDismissableOverlayMarker>();
        panel.Overlay->DestroyOnDismiss = false;
        panel.Overlay->SetDismissable(false); // only by its button
        object.SetActive(false);
    });
    return *made.Get<UIFindingMatchPanel>();
}
