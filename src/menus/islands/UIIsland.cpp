#include "menus/islands/UIIsland.h"
#include "menus/parts/Currencies.h"

#include "base/Log.h"
#include "cards/loot/Confetti.h"
#include "encounters/CampaignBattle.h"
#include "encounters/StoryBefore.h"
#include "engine/container/Container.h"
#include "engine/layout/Layout.h"
#include "engine/layout/RowLayout.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollArea.h"
#include "look/Build.h"
#include "look/motion/UIAnimators.h"
#include "menus/islands/StageCard.h"
#include "menus/islands/UIAvailableUnitNotification.h"
#include "menus/items/ClearPlace.h"
#include "menus/items/UIChooseLoadoutPanel.h"
#include "menus/navigation/NavPanel.h"
#include "menus/parts/IHubFocusable.h"
#include "menus/parts/PlaceInTheMiddle.h"
#include "menus/party/UIHostsChoice.h"
#include "menus/party/UIPartyStatusPanel.h"
#include "party/MPPartyLevelManager.h"
#include "party/match/MPGameSessionManager.h"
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
    services.Get<MPGameSessionManager>()
        .ActiveSession()
        .Subscribe([this](const MPGameSession* session) { FollowParty(session); })
        .AddTo(*this);
}

// In a party one may be the guest of somebody who is further.
bool UIIsland::MayBeOn(const Data::IslandData& island) const
{
    return _services->Get<MPGameSessionManager>().HasActiveSession() ||
           _services->Get<ILocalProfile>().HasUnlockedIsland(Data::Text(island.IslandId()));
}

// Who has joined a party goes where its host leads, until he leaves it. Then an island that is not his is none of his
// business any more.
void UIIsland::FollowParty(const MPGameSession* session)
{
    const bool followsHost = session && !session->IsHost();
    Stages->Object().SetActive(!followsHost);
    ClientMultiplayerPanel->SetActive(followsHost);
    if (followsHost) {
        Screen->BlockBack();
        return;
    }
    Screen->AllowBack();
    if (!Screen->IsShown())
        return;
    if (MayBeOn(*_island))
        ShowStages();
    else
        Screen->Leave();
}

void UIIsland::Show(const Data::IslandData& island, IHubFocusable* focusable)
{
    Clear();
    if (!MayBeOn(island)) // the party has ended during the battle
        return;
    _focusable = focusable;
    if (_focusable)
        _focusable->Focus();
    _island = &island;
    Screen->Title = Data::Text(island.IslandName());
    Screen->SetPicture(FindPicture(Object(), "Pictures/horizons/" + Data::Text(island.IslandId())));
    Screen->Show();
    ShowStages();
}

void UIIsland::ShowStages()
{
    ClearPlace(*Stages->Content);
    Stages->Content->Get<RowLayout>()->Padding.Left = RoomForIsland;
    PlaceStages(AddStages());
    ShowNextIsland();
}

// Whoever has won everywhere here is led on.
void UIIsland::ShowNextIsland()
{
    ClearPlace(*Next);
    auto& profile = _services->Get<ILocalProfile>();
    const auto& library = _services->Get<Data::QvDataLibrary>();
    if (CampaignProgress::OfIsland(*_island, profile) != ProgressionState::Completed)
        return;
    if (const auto island = CampaignProgress::FindNextIsland(profile, library))
        AddButton(*Next, "Go", Plate::Green, {Data::Text(island->IslandName()), "Pictures/hud/play"},
                  [this, island] { Show(*island); })
            .Rect()
            .Fill();
}

SceneObject* UIIsland::AddStages()
{
    const auto& library = _services->Get<Data::QvDataLibrary>();
    auto& profile = _services->Get<ILocalProfile>();
    SceneObject& row = *Stages->Content;
    SceneObject* lastReached = nullptr;
    int number = 0;
    for (const std::string& levelId : CampaignProgress::LevelsOf(*_island)) {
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
        const ProgressionState state = CampaignProgress::OfLevel(levelId, *_island, profile);
        Button* button = AddStageCard(row, *level, number, state);
        if (!button)
            continue;
        lastReached = row.Children().back().get();
        if (levelId == NewlyWon && state == ProgressionState::Completed)
            Celebrate(*lastReached);
        button->RunOnPress([this, levelId] { // one stage at a time
            return _leadingOn.HasEnded() ? _leadingOn = Press(levelId) : Task<>();
        });
    }
    return lastReached;
}

// The tick comes down like a stamp, and whoever has won the whole island has a feast.
void UIIsland::Celebrate(const SceneObject& stage)
{
    stage.Find("Card/Done")->Add<Stamp>();
    if (std::exchange(NewlyWon, "") == CampaignProgress::LevelsOf(*_island).back())
        Object().AddChild("Confetti").Add<Confetti>().Rect().Fill();
}

// The last one that can be played comes into the middle. Where all fit, they stand on the right, so that the island can
// be seen.
void UIIsland::PlaceStages(const SceneObject* lastReached)
{
    SceneObject& row = *Stages->Content;
    Layout::RebuildNow(row);
    const float hidden = row.Rect()->Size().X - Stages->Rect().Size().X;
    if (hidden <= 0) {
        row.Get<RowLayout>()->Padding.Left -= hidden;
    } else if (lastReached) {
        const float middle = lastReached->LocalPosition().X - row.Rect()->Area().X;
        Stages->SetPosition({std::clamp((middle - Stages->Rect().Size().X / 2) / hidden, 0.0f, 1.0f), 1});
    }
}

void UIIsland::Clear()
{
    ClearPlace(*Stages->Content);
    if (IHubFocusable* focusable = std::exchange(_focusable, nullptr))
        focusable->EndFocus();
}

Task<> UIIsland::Press(std::string levelId)
{
    auto& loadouts = _services->Get<LoadoutManager>();
    const auto loadout = loadouts.CurrentPlayerLoadout.Value();
    if (!loadout || !loadout->IsValid()) {
        AskForLoadout(levelId);
        co_return;
    }
    auto choice = AvailableUnitChoice::Continue;
    if (loadouts.HasOpenSlotAndEquippableUnitInCurrentLoadout())
        choice = co_await Wait(AskAboutAvailableUnit(Object()), Token());
    if (choice == AvailableUnitChoice::Loadout)
        Loadout->Show();
    else if (choice == AvailableUnitChoice::Continue)
        co_await Launch(levelId);
}

Task<> UIIsland::Launch(std::string levelId)
{
    const CancelToken left = Token();
    const auto& sessions = _services->Get<MPGameSessionManager>();
    if (sessions.HasActiveSession()) {
        const std::string islandId = Data::Text(_island->IslandId());
        if (co_await Wait(_services->Get<MPPartyLevelManager>().LaunchMatch(islandId, levelId, left), left) ||
            sessions.HasActiveSession())
            co_return;
        // The party has ended during the story: he goes on alone.
    } else {
        const auto level = _services->Get<Data::QvDataLibrary>().Levels.TryGet(levelId);
        co_await TellStoryBefore(Data::Text(level->DialogueOnEnteringId()), *_services, left);
    }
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
    AddPartySign(*screen.Content);
    ScrollArea& stages = AddScrollArea(*screen.Content, "Stages", true);
    PlaceInTheMiddle(stages.Rect(), StagesHeight, 8, NavPanel::Top - 20);
    auto& row = *stages.Content->Get<RowLayout>();
    row.Spacing = 26;
    row.Padding = {.Left = RoomForIsland, .Right = 40};
    SceneObject& next = screen.Content->AddChild("Next");
    next.Rect()->Place(Anchor::LowerLeft, {Look::Margin, Look::Margin + Look::Thumb + Look::Gap}, {280, Look::Thumb});
    UIHostsChoice& hostsChoice = AddHostsChoice(*screen.Content);
    return screen.Content->AddWith<UIIsland>([&](UIIsland& made) {
        made.Screen = &screen;
        made.Stages = &stages;
        made.Next = &next;
        made.Loadout = &loadout;
        made.ChooseLoadout = &chooseLoadout;
        made.ClientMultiplayerPanel = &hostsChoice.Object();
    });
}
