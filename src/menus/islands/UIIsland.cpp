#include "menus/islands/UIIsland.h"

#include "base/Log.h"
#include "encounters/CampaignBattle.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "look/Build.h"
#include "menus/home/IHubFocusable.h"
#include "menus/home/ScrollPlace.h"
#include "menus/home/StoryBefore.h"
#include "menus/islands/StageCard.h"
#include "menus/islands/UIAvailableUnitNotification.h"
#include "menus/items/ClearPlace.h"
#include "menus/items/UIChooseLoadoutPanel.h"
#include "menus/items/UIShop.h"
#include "menus/navigation/NavPanel.h"
#include "schema/design_generated.h"

namespace
{
constexpr float RoomForIsland = 262; // on the left, where the background shows it
constexpr float StagesHeight = 616;
} // namespace

void UIIsland::Inject(Container& services)
{
    _services = &services;
    Screen->OnDeactivated.Subscribe([this] { Clear(); });
}

void UIIsland::Show(const Data::IslandData& island, IHubFocusable* focusable)
{
    Clear();
    _focusable = focusable;
    if (_focusable)
        _focusable->Focus();
    Screen->Title = Data::Text(island.IslandName());
    Screen->SetPicture(FindPicture(Object(), "Pictures/horizons/" + Data::Text(island.IslandId())));
    const SceneObject* lastReached = AddStages(island);
    Screen->Show();
    MoveShortRow(*Stages, 1); // so that the island can be seen
    if (lastReached)
        ScrollTo(*lastReached);
}

SceneObject* UIIsland::AddStages(const Data::IslandData& island)
{
    const auto& library = _services->Get<Data::QvDataLibrary>();
    auto& profile = _services->Get<ILocalProfile>();
    SceneObject& row = *Stages->Content;
    SceneObject* lastReached = nullptr;
    int number = 0;
    for (const std::string& levelId : CampaignProgress::LevelsOf(island)) {
        ++number;
        const auto level = library.Levels.TryGet(levelId);
        if (!level) {
            Log::Error("Level " + levelId + " not found!");
            continue;
        }
        if (const std::string opponent = Data::Text(level->AiLoadoutId()); !library.LoadoutRecipes.TryGet(opponent)) {
            Log::Error("Did not find recipeData: " + opponent + ". Disabling level");
            continue;
        }
        const ProgressionState state = CampaignProgress::OfLevel(levelId, island, profile);
        Button* button = AddStageCard(row, *level, number, state);
        if (!button)
            continue;
        lastReached = row.Children().back().get();
        button->RunOnPress([this, levelId] { return Press(levelId); });
    }
    return lastReached;
}

// Into the middle, if that can be.
void UIIsland::ScrollTo(const SceneObject& stage)
{
    const SceneObject& row = *Stages->Content;
    const float visible = Stages->Rect().Size().X;
    const float hidden = row.Rect()->Size().X - visible;
    const float middle = stage.LocalPosition().X - row.Rect()->Area().X;
    if (hidden > 0)
        Stages->SetPosition({std::clamp((middle - visible / 2) / hidden, 0.0f, 1.0f), 1});
}

void UIIsland::Clear()
{
    ClearPlace(*Stages->Content);
    Stages->Content->Get<RowLayout>()->Padding.Left = RoomForIsland;
    if (IHubFocusable* focusable = std::exchange(_focusable, nullptr))
        focusable->EndFocus();
}

Task<> UIIsland::Press(std::string levelId)
{
    auto& loadouts = _services->Get<LoadoutManager>();
    const auto loadout = loadouts.CurrentPlayerLoadout.Value();
    if (!loadout || !loadout->IsValid()) {
        AskForLoadout(levelId);
    } else if (loadouts.HasOpenSlotAndEquippableUnitInCurrentLoadout()) {
        AskAboutAvailableUnit(Object(), [this] { Loadout->Show(); }, [this, levelId] { Launch(levelId).Forget(); });
    } else {
        co_await Launch(levelId);
    }
}

Task<> UIIsland::Launch(std::string levelId)
{
    const auto level = _services->Get<Data::QvDataLibrary>().Levels.TryGet(levelId);
    co_await TellStoryBefore(Data::Text(level->DialogueOnEnteringId()), *_services, Token());
    co_await PlayCampaignLevel(levelId, *_services);
}

// The team can't fight as it is.
void UIIsland::AskForLoadout(const std::string& levelId)
{
    const auto level = _services->Get<Data::QvDataLibrary>().Levels.TryGet(levelId);
    ArenaConfig battle = MakeCampaignBattle(levelId, *_services);
    ChooseLoadout->Show({.Name = "Your team",
                         .Description = Data::Text(level->Description()),
                         .Setup = std::move(battle.Setup),
                         .OnConfirm = [this, levelId] { return Launch(levelId); }});
}

UIIsland& AddIslandScreen(SceneObject& canvas, NavPanel& loadout, UIChooseLoadoutPanel& chooseLoadout)
{
    NavPanel& screen = AddNavPanel(canvas, "Island");
    screen.ConnectedPanels = {&loadout};
    AddCurrencies(*screen.Content);
    ScrollArea& stages = AddScrollArea(*screen.Content, "Stages", true);
    PlaceInTheMiddle(stages.Rect(), StagesHeight, 8, NavPanel::Top - 20);
    auto& row = *stages.Content->Get<RowLayout>();
    row.Spacing = 26;
    row.Padding = {.Left = RoomForIsland, .Right = 40};
    return screen.Content->AddWith<UIIsland>([&](UIIsland& made) {
        made.Screen = &screen;
        made.Stages = &stages;
        made.Loadout = &loadout;
        made.ChooseLoadout = &chooseLoadout;
    });
}
