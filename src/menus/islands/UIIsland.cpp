#include "menus/islands/UIIsland.h"

#include "base/Log.h"
#include "cards/loot/Confetti.h"
#include "encounters/CampaignProgress.h"
#include "engine/container/Container.h"
#include "engine/layout/Layout.h"
#include "engine/layout/RowLayout.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollArea.h"
#include "look/Build.h"
#include "look/motion/UIAnimators.h"
#include "menus/home/NextPlate.h"
#include "menus/islands/EndOfIslands.h"
#include "menus/islands/StageCard.h"
#include "menus/islands/WayIntoStage.h"
#include "menus/items/ClearPlace.h"
#include "menus/navigation/NavPanel.h"
#include "menus/parts/Currencies.h"
#include "menus/parts/IHubFocusable.h"
#include "menus/party/UIHostsChoice.h"
#include "menus/party/UIPartyStatusPanel.h"
#include "party/match/MPGameSessionManager.h"
#include "schema/design_generated.h"

namespace
{
constexpr float RoomForIsland = 262;             // on the left, where the background shows it
constexpr float StagesDown = NavPanel::Top - 20; // from the upper edge
} // namespace

void UIIsland::Inject(Container& services)
{
    _sessions = &services.Get<MPGameSessionManager>();
    _profile = &services.Get<ILocalProfile>();
    _library = &services.Get<Data::QvDataLibrary>();
    _way = &services.Get<WayIntoStage>();
    _room = &services.Get<ReactiveProperty<MainMenuTab>>();
    Screen->OnDeactivated.Subscribe([this] { Clear(); });
    _sessions->ActiveSession().Subscribe([this](const MPGameSession* session) { FollowParty(session); }).AddTo(*this);
}

// In a party one may be the guest of somebody who is further.
bool UIIsland::MayBeOn(const Data::IslandData& island) const
{
    return _sessions->HasActiveSession() || _profile->HasUnlockedIsland(Data::Text(island.IslandId()));
}

// Who has joined a party goes where its host leads, until he leaves it. Then an island that is not his is none of his
// business any more.
void UIIsland::FollowParty(const MPGameSession* session)
{
    const bool followsHost = session && !session->IsHost();
    Stages->Object().SetActive(!followsHost);
    Next->SetActive(!followsHost);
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
    _lastReached = AddStages();
    PlaceStages();
    ShowWayOn();
}

// To the next stage, or from an island that is won to the next one, and from the last one home.
void UIIsland::ShowWayOn()
{
    ClearPlace(*Next);
    int number = 0;
    for (const std::string& id : CampaignProgress::LevelsOf(*_island)) {
        ++number;
        const auto level = _library->Levels.TryGet(id);
        if (!level || CampaignProgress::OfLevel(id, *_island, *_profile) != ProgressionState::Unlocked)
            continue;
        AddNextPlate(*Next, {"Play", "Stage " + std::to_string(number), FindOpponent(*Next, *level)})
            .RunOnPress([this, id] { return _way->Go(id); });
        return;
    }
    if (const auto island = CampaignProgress::FindNextIsland(*_profile, *_library)) {
        const std::string id = Data::Text(island->IslandId());
        const auto picture = FindPicture(*Next, "Pictures/places/islet_" + id.substr(id.find('_') + 1));
        AddNextPlate(*Next, {"Next", Data::Text(island->IslandName()), picture}).OnPress.Subscribe([this, island] {
            Show(*island);
        });
    } else if (!_sessions->HasActiveSession()) {
        AddEndOfIslands(*Next, [this] {
            _room->Set(MainMenuTab::Cavern);
            Screen->Leave();
        });
    }
}

SceneObject* UIIsland::AddStages()
{
    SceneObject& row = *Stages->Content;
    SceneObject* lastReached = nullptr;
    int number = 0;
    for (const std::string& levelId : CampaignProgress::LevelsOf(*_island)) {
        ++number;
        const auto level = _library->Levels.TryGet(levelId);
        if (!level) {
            Log::Error("Level " + levelId + " not found!");
            continue;
        }
        if (const std::string opponent = Data::Text(level->AiLoadoutId()); !_library->LoadoutRecipes.TryGet(opponent)) {
            Log::Error("Did not find recipeData: " + opponent + ". Disabling level");
            continue;
        }
        const ProgressionState state = CampaignProgress::OfLevel(levelId, *_island, *_profile);
        Button* button = AddStageCard(row, *level, number, state);
        if (!button)
            continue;
        lastReached = row.Children().back().get();
        if (levelId == NewlyWon && state == ProgressionState::Completed)
            Celebrate(*lastReached);
        button->RunOnPress([this, levelId] { return _way->Go(levelId); });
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
void UIIsland::PlaceStages()
{
    SceneObject& row = *Stages->Content;
    _widthOfPlace = Stages->Rect().Size().X;
    row.Get<RowLayout>()->Padding.Left = RoomForIsland;
    Layout::RebuildNow(row);
    const float hidden = row.Rect()->Size().X - _widthOfPlace;
    if (hidden <= 0) {
        row.Get<RowLayout>()->Padding.Left -= hidden;
        Layout::RebuildNow(row);
    } else if (_lastReached) {
        const float middle = _lastReached->LocalPosition().X - row.Rect()->Area().X;
        Stages->SetPosition({std::clamp((middle - _widthOfPlace / 2) / hidden, 0.0f, 1.0f), 1});
    }
}

// The window or its safe area may change while they are shown.
void UIIsland::Update()
{
    if (Stages->Rect().Size().X != _widthOfPlace)
        PlaceStages();
}

void UIIsland::Clear()
{
    ClearPlace(*Stages->Content);
    if (IHubFocusable* focusable = std::exchange(_focusable, nullptr))
        focusable->EndFocus();
}

UIIsland& AddIslandScreen(SceneObject& canvas, NavPanel& loadout)
{
    NavPanel& screen = AddNavPanel(canvas, "Island");
    screen.ConnectedPanels = {&loadout};
    AddCurrencies(*screen.Content);
    AddPartySign(*screen.Content);
    ScrollArea& stages = AddScrollArea(*screen.Content, "Stages", true);
    stages.Rect().SetAnchors(Anchor::UpperLeft, Anchor::UpperRight).SetPivot(Anchor::Upper);
    stages.Rect().SetAnchoredPosition({0, -StagesDown}).SetSizeDelta({0, StageHeight});
    auto& row = *stages.Content->Get<RowLayout>();
    row.Spacing = 26;
    row.Padding = {.Left = RoomForIsland, .Right = 40};
    SceneObject& next = screen.Content->AddChild("Next");
    next.Rect()->Place(Anchor::LowerRight, {-Look::Margin, Look::Margin}, NextPlate::Size);
    UIHostsChoice& hostsChoice = AddHostsChoice(*screen.Content);
    return screen.Content->AddWith<UIIsland>([&](UIIsland& made) {
        made.Screen = &screen;
        made.Stages = &stages;
        made.Next = &next;
        made.ClientMultiplayerPanel = &hostsChoice.Object();
    });
}
