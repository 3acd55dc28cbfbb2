#include "hub/islands/IslandController.h"

#include "engine/container/Container.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/layout/RowLayout.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "hub/SetActiveGameObjects.h"
#include "hub/focus/CavernHubCameraFocusPosition.h"
#include "hub/focus/CavernHubFocusable.h"
#include "hub/labels/HubLabels.h"
#include "look/Build.h"
#include "menus/islands/UIPostcardModal.h"
#include "profile/ProfileInterface.h"
#include "schema/design_generated.h"
#include "stage/input/TouchBox.h"
#include "stage/places/Place.h"

namespace
{
constexpr float NameSize = 22;
} // namespace

void IslandController::Inject(Container& services)
{
    _profile = &services.Get<ILocalProfile>();
    _postcard = &services.Get<UIPostcardModal>();
    _operations = &services.Get<ProfileInterface>();
    _library = &services.Get<Data::QvDataLibrary>();
    _focusable = Object().Get<CavernHubFocusable>();
    ShowOnceOpened().Forget();
}

ProgressionState IslandController::State() const
{
    return CampaignProgress::OfIsland(*Island, *_profile);
}

void IslandController::DisplayLevels()
{
    PlaySound(Object(), "click");
    _postcard->ConfigureAndShow(*Island, _focusable);
}

Task<> IslandController::ShowOnceOpened()
{
    const CancelToken left = Token();
    co_await Outcome(OpenIfDue());
    if (left.IsCancelled())
        co_return;
    SetActiveGameObjects(HideWhenLocked, IsUnlocked());
    SceneObject& label = AddPlate();
    _focusable->IsFocused().Subscribe([&label](bool isFocused) { label.SetActive(!isFocused); }).AddTo(*this);
}

Task<> IslandController::OpenIfDue()
{
    if (CampaignProgress::IsDue(*Island, *_profile, *_library))
        co_await Wait(_operations->UnlockIsland(Data::Text(Island->IslandId()), 0), Token());
}

// Its name; below it what a press does, how hard it is, or what has to be done before.
SceneObject& IslandController::AddPlate()
{
    SceneObject& made = Labels->AddPlate(Object(), [&](SceneObject& plate) {
        const auto addLine = [&plate](const char* name) -> SceneObject& {
            SceneObject& line = AddRow(plate, name, 8);
            line.Get<RowLayout>()->Align = Anchor::Center;
            return line;
        };
        SceneObject& title = addLine("Title");
        if (!IsUnlocked())
            AddPicture(title, "Lock", "Pictures/hud/lock", {28, 28});
        AddWords(title, "Name", Data::Text(Island->IslandName()), NameSize, Look::Paper);
        if (State() == ProgressionState::Completed)
            AddPicture(title, "Done", "Pictures/hud/check", {28, 28});
        SceneObject& about = addLine("About");
        // What has to be done before is a long line of its own.
        AddWords(IsUnlocked() ? about : title, "Visit", IsUnlocked() ? "Visit" : "Preview", Look::SmallSize,
                 Look::Gold);
        AddWords(about, "Levels",
                 IsUnlocked() ? CampaignProgress::DifficultyOf(*Island, *_library)
                              : CampaignProgress::WhatOpens(*Island, *_library),
                 Look::SmallSize, Look::QuietPaper);
        plate.Add<Button>().OnPress.Subscribe([this] { DisplayLevels(); });
    });
    return made;
}

IslandController& AddIsland(const Place& hub, SceneObject& islet, Data::Record<Data::IslandData> island,
                            HubLabels& labels)
{
    const std::string name = islet.Name.substr(islet.Name.find('_') + 1);
    const float height = islet.Get<SpriteRenderer>()->Height;
    AddTouchBox(islet, height * 1.5f, height);
    islet.Add<CavernHubFocusable>();
    islet.Add<CavernHubCameraFocusPosition>();
    return islet.AddWith<IslandController>([&](IslandController& made) {
        made.Island = std::move(island);
        made.HideWhenLocked = {&hub.Find("plank_" + name + "_2"), &hub.Find("plank_" + name + "_3")};
        made.Labels = &labels;
    });
}
