#pragma once
#include "base/Clock.h"
#include "base/Log.h"
#include "base/TestFolder.h"
#include "base/Text.h"
#include "data/ContentFolder.h"
#include "data/json/JsonRecords.h"
#include "profile/ProfileInterface.h"
#include "profile/saves/LocalSaveManager.h"

#include <gtest/gtest.h>

// What a player has, on a device that can be started again: each game reads what the one before has saved.
class ProfileTest : public testing::Test
{
protected:
    static constexpr auto Unit = Data::ItemCategoryType::Unit;
    static constexpr auto Gorvald = Data::ItemCategoryType::Gorvald;
    static constexpr auto Ability = Data::ItemCategoryType::GorvaldAbility;
    static constexpr auto Building = Data::ItemCategoryType::Building;

    struct Reports final : IProfileAnalytics {
        std::string Text;
        void Add(const std::string& report) { Text += report + "; "; }
        static const char* Name(CurrencyType currency) { return currency == CurrencyType::Basic ? " coins" : " gems"; }

        void ReportSpentCurrency(CurrencyType currency, int amount) override
        {
            Add("spent " + std::to_string(amount) + Name(currency));
        }
        void ReportLootCurrency(CurrencyType currency, int amount) override
        {
            Add("got " + std::to_string(amount) + Name(currency));
        }
        void ReportLootItem(const Data::ItemInstanceDataT& item) override { Add("got " + *item.ResId); }
        void ReportPlayerLevelUp(int level) override { Add("level " + std::to_string(level)); }
        void ReportUnlockCavern(const std::string& id) override { Add("unlocked " + id); }
        void ReportUnlockIsland(const std::string& id) override { Add("unlocked " + id); }
        void ReportBuyItem(const ItemInstanceDefinition& item, const PurchasePrice&, const std::string& source) override
        {
            Add("bought " + item.ResourceId + " in " + source);
        }
    };

    struct Device {
        Device(FrameWaits& frames, Reports& reports)
            : Save(frames), Interface(Profile, Save, Library(), reports, frames)
        {
            Save.SaveAtOnce();
            Save.LoadOrCreate();
            Interface.SetupProfile();
        }
        LocalSaveManager Save;
        LocalProfile Profile{Save.Data()};
        ProfileInterface Interface;
    };

    ProfileTest() { Start(); }
    void Start()
    {
        Game.reset();
        Game.emplace(Waits, Reported);
    }

    static Data::QvDataLibrary& Library()
    {
        static const std::unique_ptr<Data::QvDataLibrary> library = [] {
            Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
            return Data::LoadLibrary(content);
        }();
        return *library;
    }
    template <class Record>
    static Data::Record<Record> Read(const std::string& type, const std::string& json)
    {
        return Data::JsonRecords(Data::ContentFolder::FromEnvironment().SchemaFolder()).Read<Record>(type, json, type);
    }

    void Pass(double milliseconds)
    {
        Time.StartFrame(milliseconds / 1000);
        Waits.BeginFrame();
        Waits.ResumeOthers();
    }
    // What an operation ends with, after all its waiting.
    ProfileInterface::Response Finish(const Task<ProfileInterface::Response>& operation)
    {
        Pass(100);
        return operation.Value();
    }

    static ItemInstanceDefinition NewItem(Data::ItemCategoryType category, const std::string& resourceId)
    {
        return ItemDefinitionFactory(Library()).CreateNewItemDefInstance(category, Data::ItemRarityType::Normal, 1,
                                                                         resourceId);
    }
    ItemInstanceDefinition Give(Data::ItemCategoryType category, const std::string& resourceId)
    {
        const ItemInstanceDefinition item = NewItem(category, resourceId);
        Game->Interface.DebugGiveItem(item);
        Pass(10);
        return item;
    }
    void GiveCoins(int amount)
    {
        Game->Interface.DebugGiveCurrency(amount);
        Pass(10);
    }
    int Coins() { return Game->Profile.Inventory.GetCurrencyAmount(CurrencyType::Basic); }
    std::size_t Slugs() { return Game->Profile.Inventory.AllSlugs().Count(); }

    const NewPlayerFolder Folder;
    const std::string SavePath = Folder + "/local_save.dat";
    Clock Time{Clock::Run::Stepped};
    FrameWaits Waits{Time};
    Reports Reported;
    std::optional<Device> Game;
};
