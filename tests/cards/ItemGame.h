#pragma once
#include "base/Preferences.h"
#include "base/TestFolder.h"
#include "data/ContentFolder.h"
#include "data/TestDice.h"
#include "engine/TestEngine.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenCanvas.h"
#include "items/generation/ItemDefGenerator.h"
#include "look/Build.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/assets/GameAssetsScriptable.h"
#include "look/windows/DismissableOverlayManager.h"
#include "look/windows/ModalUI.h"
#include "look/windows/UIEscapeController.h"
#include "profile/LoadoutManager.h"
#include "profile/ProfileNotifications.h"
#include "profile/saves/LocalSaveManager.h"

#include <gtest/gtest.h>

// A menu in which screens that show items can be opened, and a player who owns as many as a test wants.
class ItemGame : public testing::Test, public IBackNavigation
{
protected:
    static constexpr auto Unit = Data::ItemCategoryType::Unit;
    static constexpr auto Gorvald = Data::ItemCategoryType::Gorvald;
    static constexpr auto Ability = Data::ItemCategoryType::GorvaldAbility;
    static constexpr auto Building = Data::ItemCategoryType::Building;

    explicit ItemGame(int width = 844, int height = 390) : Game(TestOptions(width, height))
    {
        Game.DrawsFrames = false;
        Saves.emplace(Game.Waits);
        Saves->SaveAtOnce();
        Saves->LoadOrCreate();
        Save().PlayerLevel = 5;
    }
    ~ItemGame() override
    {
        Game.Scenes.CloseAll();
        Loadouts.reset();
        Operations.reset();
    }

    static Data::QvDataLibrary& Library()
    {
        static const std::unique_ptr<Data::QvDataLibrary> library = [] {
            Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
            return Data::LoadLibrary(content);
        }();
        return *library;
    }
    Data::LocalSaveDataT& Save() { return Saves->Data(); }

    // Before the menu opens.
    ItemInstanceDefinition Own(Data::ItemCategoryType category, Data::ItemRarityType rarity, int level,
                               const std::string& resourceId = {})
    {
        const ItemInstanceDefinition item =
            ItemDefGenerator(Library()).GenerateSpecificItem(category, rarity, level, resourceId);
        Data::InventoryDataT& inventory = Save().Inventory ? *Save().Inventory : Save().Inventory.emplace();
        auto& items = category == Unit      ? inventory.Units
                      : category == Gorvald ? inventory.Gorvalds
                                            : inventory.Buildings;
        (items ? *items : items.emplace()).push_back(item.ToItemInstanceData());
        return item;
    }
    void OwnMany(int count)
    {
        for (int i = 0; i < count; ++i) {
            const auto rarity = Data::ItemRarityType(1 << (i % 7 == 0 ? i % 4 : i % 2));
            Own(i % 10 == 8 ? Gorvald : i % 10 == 9 ? Building : Unit, rarity, 1 + i % 6);
        }
    }

    // Equips one item of each kind, as many as fit.
    void SaveFirstLoadout()
    {
        const auto idsOf = [](const std::optional<std::vector<Data::ItemInstanceDataT>>& items) {
            std::map<std::string, std::string> idByKind;
            for (const Data::ItemInstanceDataT& item : items.value_or(std::vector<Data::ItemInstanceDataT>()))
                if (idByKind.size() < 4)
                    idByKind.emplace(*item.ResId, *item.InstanceId);
            std::vector<std::string> ids;
            std::ranges::copy(std::views::values(idByKind), std::back_inserter(ids));
            return ids;
        };
        const Data::InventoryDataT& inventory = *Save().Inventory;
        Save().Loadouts = {{.GorvaldId = inventory.Gorvalds->back().InstanceId,
                            .UnitIds = idsOf(inventory.Units),
                            .TowerIds = idsOf(inventory.Buildings)}};
    }

    void OpenMenu()
    {
        Profile.emplace(Save());
        Operations.emplace(*Profile, *Saves, Library(), Analytics, Game.Waits);
        Operations->SetupProfile();
        Loadouts.emplace(*Operations, *Profile, ItemInstanceFactory(Library()));
        Game.Scenes.Open("Menu", [this](Scene& scene) {
            Container& services = scene.Services();
            services.Bind<Data::QvDataLibrary>().Instance(Library());
            services.Bind<GameAssetsScriptable>().Value(Game.Assets);
            services.Bind<ArenaAssetLibrary>().Value(Game.Assets);
            services.Bind<LocalProfile>().Instance(*Profile);
            services.Bind<ProfileNotifications>().Value(*Profile);
            services.Bind<ProfileInterface>().Instance(*Operations);
            services.Bind<LoadoutManager>().Instance(*Loadouts);
            services.Bind<Preferences>().Instance(Remembered);
            services.Bind<ModalUI>();
            BindMore(services);
            services.Bind<IBackNavigation>().Instance(*this);
            Canvas = &AddScreenCanvas(scene, "Canvas").Object();
            Image& sea = AddPicture(*Canvas, "Sea", PicturePtr(), {});
            sea.KeepsAspect = false;
            sea.Tint = Look::DeepSea;
            sea.Rect().Fill();
            services.Bind<DismissableOverlayManager>().Instance(Canvas->Add<DismissableOverlayManager>());
            Canvas->Add<UIEscapeController>();
        });
        Player.Wait();
    }

    virtual void BindMore(Container& /*menu*/) {} // for screens that need it

    int Coins() { return Profile->Inventory.GetCurrencyAmount(CurrencyType::Basic); }

    void SavePicture(const std::string& name) { ::SavePicture(Game, name); }

    bool CanGoBack() const override { return true; }
    void GoBack() override { ++StepsBack; }

    const TestDice Dice;
    const NewPlayerFolder Folder;
    Engine Game;
    ScriptedPlayer Player{Game};
    std::optional<LocalSaveManager> Saves;
    std::optional<LocalProfile> Profile;
    IProfileAnalytics Analytics;
    std::optional<ProfileInterface> Operations;
    std::optional<LoadoutManager> Loadouts;
    Preferences Remembered{Folder + "/preferences"};
    SceneObject* Canvas = nullptr;
    int StepsBack = 0;
};
