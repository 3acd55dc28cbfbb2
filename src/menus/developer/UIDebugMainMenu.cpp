#include "menus/developer/UIDebugMainMenu.h"

#include "cards/loot/UILootPanel.h"
#include "data/QvDataLibrary.h"
#include "encounters/ISceneManager.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "items/definitions/ItemDefinitionFactory.h"
#include "look/Build.h"
#include "look/developer/DevMode.h"
#include "look/developer/FPSCounter.h"
#include "look/tabs/SimpleUITab.h"
#include "look/widgets/UICheckboxButton.h"
#include "look/windows/DismissableOverlayManager.h"
#include "menus/crafting/CrownChest.h"
#include "menus/credits/Credits.h"
#include "menus/developer/DebugUIOptionPanel.h"
#include "menus/developer/UIDebugMapPanel.h"
#include "menus/developer/UIWorldMenu.h"
#include "menus/options/UIAppVersion.h"
#include "party/account/OnlineEnvironmentEndpoint.h"
#include "profile/TooltipPersistenceManager.h"
#include "schema/design_generated.h"

namespace
{
constexpr float TabsHeight = 114;
constexpr int MuchMagicFind = 800;

class UIDebugMainMenu final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    SceneObject* TabContainer = nullptr; // set by the template, like what follows
    SceneObject* ContentContainer = nullptr;
    Text* TextEnvironment = nullptr;

    void Inject(Container& services) override
    {
        _services = &services;
        _tooltips = &services.Get<TooltipPersistenceManager>();
        _scenes = &services.Get<ISceneManager>();
        _devMode = &services.Get<ReactiveProperty<DevModeState>>();
        _overlays = &services.Get<DismissableOverlayManager>();
        _profileInterface = &services.Get<ProfileInterface>();
        _profile = &services.Get<ILocalProfile>();
        _dataLib = &services.Get<Data::QvDataLibrary>();
        _fpsCounter = services.Find<FPSCounter>();
        if (const auto* environment = services.Find<const IOnlineEnvironmentProvider>())
            TextEnvironment->Set(EnvironmentEndpointNames[int(environment->Environment())]);
    }

    void Start() override
    {
        FillItems(CreateProceduralContainer(CreatePanel("Items", "chest")));
        _progressContainer = &CreateProceduralContainer(CreatePanel("Progress", "crown"));
        FillProgress(*_progressContainer);
        FillMisc(CreateProceduralContainer(CreatePanel("Misc.", "cog")));
        AddUIDebugMapPanel(CreatePanel("Battle", "flag"));
        AddUIWorldMenu(CreatePanel("Horde", "skull"));
        _profile->CurrentCavernId()
            .Subscribe([this](const std::string& cavernId) { RegenerateNodeProgressPanel(cavernId); })
            .AddTo(*this);
    }

private:
    // The first one is shown.
    DebugUIOptionPanel& CreatePanel(const std::string& tabLabel, const std::string& picture)
    {
        DebugUIOptionPanel& panel = AddDebugUIOptionPanel(*ContentContainer, tabLabel);
        Button& button = AddTab(*TabContainer, tabLabel, {tabLabel, "Pictures/hud/" + picture});
        button.Object().AddWith<SimpleUITab>([&](SimpleUITab& tab) {
            tab.Button = &button;
            tab.Content = &panel.Object();
        });
        return panel;
    }

    static DebugUIProceduralOptionsContainer& CreateProceduralContainer(DebugUIOptionPanel& panel, int columns = 2)
    {
        DebugUIProceduralOptionsContainer& container = AddDebugUIProceduralOptionsContainer(panel);
        container.SetColumns(columns);
        return container;
    }

    void FillItems(DebugUIProceduralOptionsContainer& items)
    {
        using enum Data::ItemCategoryType;
        items.AddButton("Give 100 Currency", [this] { _profileInterface->DebugGiveCurrency(100); });
        const auto giveAll = [&](const char* words, Data::ItemCategoryType category, const auto& kinds) {
            items.AddButton(words, [this, category, &kinds] {
                for (const std::string& id : kinds.AllKeys())
                    _profileInterface->DebugGiveItem(CreateItem(category, id));
            });
        };
        giveAll("Give All Slugs At Player Level", Unit, _dataLib->SlugAgents);
        giveAll("Give All DefenseTowers At Player Level", Building, _dataLib->DefenseTowers);
        giveAll("Give All Gorvalds At Player Level", Gorvald, _dataLib->Gorvalds);
        giveAll("Give All Gorvald Abilities At Player Level", GorvaldAbility, _dataLib->GorvaldAbilities);
        items.AddSectionTextDivider("Loot Configuration");
        items.AddButton("Generate Normal Loot Drop", [this] { GenerateLoot(0).Forget(); });
        items.AddButton("Generate Magic Find Loot Drop", [this] { GenerateLoot(MuchMagicFind).Forget(); });
    }

    void FillProgress(DebugUIProceduralOptionsContainer& progress)
    {
        progress.AddButton("Level Up", [this] {
            if (const int wanted = _profile->NextLevelXP(); wanted > 0) // there is a next one
                _profileInterface->DebugGiveXP(wanted - _profile->PlayerXP());
        });
        progress.AddButton("Win An Online Match", [this] { CrownChest::TestMPWin(*_profileInterface); });
        progress.AddButton("Complete All Levels", {}).RunOnPress([this] { return CompleteAllLevels(); });
        progress.AddButton("Reset Hidden Tooltips", [this] { _tooltips->ClearNoShowTooltips(); });
        progress.AddButton("Reset Save", [this] {
            _profileInterface->DebugResetSave();
            _scenes->ReloadGame();
        });
    }

    void FillMisc(DebugUIProceduralOptionsContainer& misc)
    {
        misc.AddButton("Disable Dev Mode", [this] { _devMode->Set({false}); });
        if (_fpsCounter)
            misc.AddButton("Toggle FPS Counter", [this] { _fpsCounter->ToggleVisible(); });
        misc.AddButton("Credits", [this] { _services->Instantiate(CreditsTemplate(), &_overlays->Object()); });
    }

    ItemInstanceDefinition CreateItem(Data::ItemCategoryType category, const std::string& resId) const
    {
        return ItemDefinitionFactory(*_dataLib).CreateNewItemDefInstance(category, Data::ItemRarityType::Normal,
                                                                         _profile->PlayerLevel(), resId);
    }

    Task<> GenerateLoot(int magicFind)
    {
        const LootContext context{
            .ALevel = _profile->PlayerLevel(), .Size = LootDropSize::Medium, .MagicFind = magicFind};
        const auto response = co_await Wait(_profileInterface->DebugGrantLoot(context, true), Token());
        if (response.X)
            ShowLootWindow(Object(), *response.X);
    }

    Task<> CompleteAllLevels()
    {
        for (const auto& [id, island] : _dataLib->Islands.AllPairs()) {
            for (const auto* level : Data::Each(island->LevelIds()))
                co_await Wait(_profileInterface->CompleteNode(Data::Text(level)), Token());
            co_await Wait(_profileInterface->UnlockIsland(id, 0), Token());
        }
    }

    // A toggle for each zone of the cavern.
    void RegenerateNodeProgressPanel(const std::string& cavernId)
    {
        for (UICheckboxButton* toggle : std::exchange(_completionNodeToggles, {}))
            toggle->Object().Destroy();
        const auto cavern = _dataLib->WorldCaverns.TryGet(cavernId);
        if (!cavern)
            return;
        const auto isProcessing = std::make_shared<bool>(false); // of this set of toggles
        for (const auto* zone : Data::Each(cavern->ZoneIds())) {
            const std::string id = Data::Text(zone);
            const std::size_t place = _completionNodeToggles.size();
            _completionNodeToggles.push_back(
                &_progressContainer->AddToggle("Has Completed " + id, _profile->HasCompletedNodeId(id)));
            _completionNodeToggles.back()->OnToggled.Subscribe([this, isProcessing, cavern, place](bool isOn) {
                if (!std::exchange(*isProcessing, true))
                    UpdateNodes(isProcessing, cavern, place, isOn).Forget();
            });
        }
    }

    // The zones up to this one are completed, or none is: they are a path.
    Task<> UpdateNodes(std::shared_ptr<bool> isProcessing, Data::Record<Data::WorldCavernData> cavern,
                       std::size_t changed, bool isOn)
    {
        const std::vector<Handle<UICheckboxButton>> toggles(_completionNodeToggles.begin(),
                                                            _completionNodeToggles.end());
        for (std::size_t i = 0; i < toggles.size(); ++i) {
            const std::string id = Data::Text(Data::At(cavern->ZoneIds(), int(i)));
            const bool isCompleted = i <= changed && isOn;
            if (i != changed && toggles[i])
                toggles[i]->SetIsChecked(isCompleted);
            co_await Wait(isCompleted ? _profileInterface->CompleteNode(id) : _profileInterface->ResetNode(id),
                          Token());
        }
        *isProcessing = false;
    }

    Container* _services = nullptr;
    TooltipPersistenceManager* _tooltips = nullptr;
    ISceneManager* _scenes = nullptr;
    ReactiveProperty<DevModeState>* _devMode = nullptr;
    DismissableOverlayManager* _overlays = nullptr;
    ProfileInterface* _profileInterface = nullptr;
    const LocalProfile* _profile = nullptr;
    const Data::QvDataLibrary* _dataLib = nullptr;
    FPSCounter* _fpsCounter = nullptr; // may be missing
    DebugUIProceduralOptionsContainer* _progressContainer = nullptr;
    std::vector<UICheckboxButton*> _completionNodeToggles;
};
} // namespace

void AddUIDebugMainMenu(SceneObject& room)
{
    SceneObject& panel = AddPanel(room, "Debug", {}, Sheet::Dark);
    panel.Rect()->Fill();
    SceneObject& tabs = AddRow(panel, "Tabs", 8);
    tabs.Rect()->SetPivot(Anchor::UpperLeft).SetAnchor(Anchor::UpperLeft).SetAnchoredPosition({16, -8});
    tabs.Add<SimpleUITabContainer>();
    SceneObject& content = panel.AddChild("Content");
    content.Rect()->Fill(20, 20, 10, TabsHeight);
    Text& environment = AddWords(panel, "Environment", "", Look::SmallSize, Look::QuietPaper);
    environment.Rect().Place(Anchor::UpperRight, {-24, -18}, {180, 36});
    Text& version = AddWords(panel, "Version", "", Look::SmallSize, Look::QuietPaper);
    version.Rect().Place(Anchor::UpperRight, {-24, -54}, {180, 36});
    version.Object().Add<UIAppVersion>();
    panel.AddWith<UIDebugMainMenu>([&](UIDebugMainMenu& menu) {
        menu.TabContainer = &tabs;
        menu.ContentContainer = &content;
        menu.TextEnvironment = &environment;
    });
}
