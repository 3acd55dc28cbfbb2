#pragma once
#include "cards/ItemGame.h"
#include "encounters/ArenaEncounterGenerationService.h"
#include "encounters/IEncounterAnalytics.h"
#include "encounters/ISceneManager.h"
#include "encounters/IStoryNodePlayer.h"
#include "engine/sound/AudioMixerManager.h"
#include "engine/sound/SoundSwitches.h"
#include "engine/ui/Button.h"
#include "look/ReadableWords.h"
#include "look/assets/MenuAssetLibrary.h"
#include "menus/MenuReports.h"
#include "menus/OnlineHome.h"
#include "menus/home/HomeMenu.h"
#include "menus/islands/UIPostcardModal.h"
#include "menus/navigation/NavPanel.h"
#include "menus/navigation/NavPanelManager.h"
#include "menus/shops/CavernShopOffersProvider.h"
#include "party/account/LocalSavePlayerInfoService.h"

// The whole menu, without the battles to which it leads: it writes down where they would have been.
class HomeGame : public ItemGame, ISceneManager, IEncounterAnalytics, MenuReports, IStoryNodePlayer
{
protected:
    using MenuReports::GemPresses;

    explicit HomeGame(int width = 1280, int height = 720, int items = 3) : ItemGame(width, height)
    {
        Save().UnlockedIslandIds = {"island_interlands", "island_chillybean"};
        OwnMany(items);
        SaveFirstLoadout();
    }
    ~HomeGame() override { Game.Scenes.CloseAll(); } // while the online services are there
    void OpenHome()
    {
        OpenMenu();
        Menu = &AddHomeMenu(*Canvas, FillCavern);
        Player.Wait(0.5);
    }
    void Press(std::string_view path)
    {
        Player.Press(path);
        Player.Wait(0.5);
    }
    void Press(Key key)
    {
        Player.Press(key);
        Player.Wait(0.5);
    }
    bool IsSeen(std::string_view path)
    {
        const SceneObject* found = Player.TryFind(path);
        return found && found->IsActive();
    }

    // What lies on top, or else the screen, its bar and the tabs beside it.
    std::vector<SceneObject*> TopLayers()
    {
        for (const char* name : {"Overlay", "Postcard"})
            if (IsSeen(name))
                return {&Player.Find(name)};
        const auto& screens = Canvas->Services().Get<NavPanelManager>();
        std::vector<SceneObject*> layers{&screens.ActivePanel().Value()->Object(), &Player.Find("NavBar")};
        if (screens.AtRoot())
            layers.push_back(&Player.Find("Rooms"));
        return layers;
    }
    void CheckWords() // after a picture
    {
        if (!SavesSheets())
            for (const ReadableWords words(Game); const SceneObject* layer : TopLayers())
                words.Check(*layer);
    }

    OnlineHome Online{Game};
    HomeMenu* Menu = nullptr;
    std::string Fought;  // the maps
    int FoughtLevel = 0; // of the last opponent
    std::string Told;    // the stories
    Task<> StoryEnds;    // at once, if not said otherwise
    bool Fails = false;  // no battle can be loaded

private:
    // A button for each island, in place of the hub.
    static void FillCavern(SceneObject& room)
    {
        SceneObject& islands = AddRow(room, "Islands");
        for (const auto& [id, island] : Library().Islands.AllPairs())
            AddButton(islands, id, Plate::Blue, id,
                      [&room, shown = island] { room.Services().Get<UIPostcardModal>().ConfigureAndShow(*shown); });
    }
    void BindMore(Container& menu) override
    {
        menu.Bind<MenuAssetLibrary>().Value(Game.Assets);
        menu.Bind<ReactiveProperty<MainMenuTab>>().Value(MainMenuTab::Cavern);
        menu.Bind<LocalSavePlayerInfoService, IReadOnlyOnlinePlayerInfo>().Value(*Saves);
        menu.Bind<ArenaEncounterGenerationService>().Value(Library(),
                                                           menu.Get<GameAssetsScriptable>().TeamColors.AsFunction());
        menu.Bind<SoundSwitches>().Value(menu.Get<AudioMixerManager>(), Remembered);
        menu.Bind<ISceneManager>().Instance(*this);
        menu.Bind<IEncounterAnalytics>().Instance(*this);
        menu.Bind<IMenuAnalytics>().Instance(*this);
        menu.Bind<IStoryNodePlayer>().Instance(*this);
        menu.Bind<NavPanelManager>();
        menu.Bind<CavernShopOffersProvider>();
        Online.Install(menu);
    }

    Task<> LoadArena(ArenaConfig battle) override
    {
        Fought += battle.Setup.MapId + " ";
        FoughtLevel = battle.InitialPlayerConfigs.back().ArenaPlayerBehaviourConfig.PlayerLevel;
        if (Fails)
            throw std::runtime_error("no map");
        return {};
    }
    Task<> LoadHomeMenu(MainMenuTab) override { return {}; }
    Task<> LoadHomeMenu(const Data::IslandData&, std::string) override { return {}; }
    Task<> LoadUpdateScene() override { return {}; }
    Task<> LoadMapEditor() override { return {}; }
    void ReloadGame() override {}
    bool IsSwitching() const override { return false; }
    void ReportLevelState(EncounterState, const Data::LevelSetupData&) override {}
    void ReportQuickPlayOutcome(EncounterState) override {}
    Task<> PlayStoryNode(std::string nodeId, CancelToken) override
    {
        Told += nodeId + " ";
        Operations->CompleteNode(nodeId).Forget();
        return StoryEnds;
    }

    bool CanGoBack() const override { return Menu->CanGoBack(); }
    void GoBack() override { Menu->GoBack(); }
};
