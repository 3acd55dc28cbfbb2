#include "hub/islands/IslandController.h"

#include "engine/container/Container.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/layout/ColumnLayout.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "hub/SetActiveGameObjects.h"
#include "hub/focus/CavernHubCameraFocusPosition.h"
#include "hub/focus/CavernHubFocusable.h"
#include "hub/labels/HubLabels.h"
#include "look/Build.h"
#include "look/motion/UIAnimators.h"
#include "menus/islands/UIPostcardModal.h"
#include "profile/ProfileInterface.h"
#include "schema/design_generated.h"
#include "stage/input/TouchBox.h"
#include "stage/places/Place.h"

namespace
{
constexpr Vector2 ButtonSize{114, 60}; // the island itself can be pressed, too
constexpr float PlateWidth = 194, LineHeight = 27, NameSize = 22;
} // namespace

void IslandController::Inject(Container& services)
{
    _services = &services;
    _focusable = Object().Get<CavernHubFocusable>();
    ShowOnceOpened().Forget();
}

ProgressionState IslandController::State() const
{
    return CampaignProgress::OfIsland(*Island, _services->Get<ILocalProfile>());
}

void IslandController::DisplayLevels()
{
    _services->Get<UIPostcardModal>().ConfigureAndShow(*Island, _focusable);
}

Task<> IslandController::ShowOnceOpened()
{
    const CancelToken left = Token();
    co_await Outcome(OpenIfDue());
    if (left.IsCancelled())
        co_return;
    SetActiveGameObjects(HideWhenLocked, IsUnlocked());
    for (SceneObject* label : {&AddFocusButton(), &AddPlate()})
        _focusable->IsFocused().Subscribe([label](bool isFocused) { label->SetActive(!isFocused); }).AddTo(*this);
}

Task<> IslandController::OpenIfDue()
{
    if (CampaignProgress::IsDue(*Island, _services->Get<ILocalProfile>(), _services->Get<Data::QvDataLibrary>()))
        co_await Wait(_services->Get<ProfileInterface>().UnlockIsland(Data::Text(Island->IslandId()), 0), Token());
}

SceneObject& IslandController::AddFocusButton()
{
    return Labels->Add(Object(), HubLabels::Side::Over, Object().Name + "_button", [&](SceneObject& label) {
        label.Rect()->SetSizeDelta(ButtonSize);
        Button& button = AddButton(label, "Visit", State() == ProgressionState::Unlocked ? Plate::Green : Plate::Blue,
                                   IsUnlocked() ? "Visit" : "Preview", [this] { DisplayLevels(); });
        button.Rect().Fill();
        if (State() == ProgressionState::Unlocked)
            button.Object().Add<Breathing>();
        button.Content->Rect()->Fill(6, 6, 10, 4);
        button.Content->GetBelow<Text>(true)->Style.Size = Look::SmallSize;
    });
}

// Its name, how hard it is, and what has to be done before.
SceneObject& IslandController::AddPlate()
{
    const auto& library = _services->Get<Data::QvDataLibrary>();
    std::vector<std::string> missing;
    if (!IsUnlocked()) {
        missing.push_back("Complete");
        for (const auto* id : Data::Each(Island->RequiredIslands()))
            if (const auto required = library.Islands.TryGet(Data::Text(id)))
                missing.push_back(Data::Text(required->IslandName()));
    }
    const std::string levels = CampaignProgress::DifficultyOf(*Island, library);
    return Labels->Add(Object(), HubLabels::Side::Right, Object().Name + "_name", [&](SceneObject& label) {
        const float lines = float(missing.size()) + (levels.empty() ? 1 : 2);
        label.Rect()->SetSizeDelta({PlateWidth, lines * LineHeight + 26});
        SceneObject& panel = AddPanel(label, "Plate", {}, missing.empty() ? Sheet::Paper : Sheet::Dusk);
        panel.Rect()->Fill();
        SceneObject& words = panel.AddChild("Words");
        words.Rect()->Fill(13, 9, 14, 9);
        words.Add<ColumnLayout>();
        const auto addLine = [&words](const char* name, const std::string& text, float size, const Color& color) {
            Text& line = AddWords(words, name, text, size, color);
            line.Style.Alignment = TextAlignment::Left;
            FixSize(line, PlateWidth - 34, LineHeight);
        };
        addLine("Name", Data::Text(Island->IslandName()), NameSize, Look::Ink);
        if (!levels.empty())
            addLine("Levels", levels, Look::SmallSize, Look::QuietInk);
        for (const std::string& line : missing)
            addLine("Locked", line, Look::SmallSize, &line == &missing.front() ? Look::QuietInk : Look::Ink);
        if (!missing.empty())
            AddPicture(panel, "Lock", "Pictures/hud/lock", {}).Rect().Place(Anchor::UpperRight, {-12, -40}, {32, 32});
        if (State() == ProgressionState::Completed)
            AddPicture(panel, "Done", "Pictures/hud/check", {}).Rect().Place(Anchor::UpperRight, {-10, -36}, {40, 40});
    });
}

IslandController& AddIsland(const Place& hub, SceneObject& islet, Data::Record<Data::IslandData> island,
                            HubLabels& labels)
{
    const std::string name = islet.Name.substr(islet.Name.find('_') + 1);
    const float height = islet.Get<SpriteRenderer>()->Height;
    AddTouchBox(islet, height * 0.9f, height);
    islet.Add<CavernHubFocusable>();
    islet.Add<CavernHubCameraFocusPosition>();
    return islet.AddWith<IslandController>([&](IslandController& made) {
        made.Island = std::move(island);
        made.HideWhenLocked = {&hub.Find("plank_" + name + "_2"), &hub.Find("plank_" + name + "_3")};
        made.Labels = &labels;
    });
}
