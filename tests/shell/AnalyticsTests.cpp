/*
 * Compares, word by word, what the analytics manager sends for its reports. The fixture is itself
 * the sink: a report goes from Manager to Send, becomes one line of text in Sent, and Take hands
 * the lines over and empties the list for the next check. The last test leaves the manager out and
 * sends straight to the sink that writes to disk.
 */
#include "base/Files.h"
#include "base/Preferences.h"
#include "base/Text.h"
#include "schema/design_forms.h"
#include "schema/save_forms.h"
#include "shell/TestPlayer.h"
#include "shell/analytics/CustomAnalyticsManager.h"
#include "shell/analytics/FileAnalyticsSink.h"

#include <gtest/gtest.h>

struct Analytics : testing::Test, IAnalyticsSink {
    void Send(const std::string& eventName, const AnalyticsParameters& parameters) override
    {
        std::string line = eventName;
        for (const auto& [key, value] : parameters)
            std::visit([&, &name = key](const auto& known) { line += " " + name + "=" + ToText(known); }, value);
        Sent.push_back(line);
    }
    std::vector<std::string> Take() { return std::exchange(Sent, {}); }

    // Members are built in this order and each of the first two is handed on, so Save must stay
    // ahead of Profile and Profile ahead of Manager.
    Data::LocalSaveDataT Save;
    LocalProfile Profile{Save};
    CustomAnalyticsManager Manager{*this, Profile};
    std::vector<std::string> Sent;
};

TEST_F(Analytics, NamesEachReportWithThePlayersState)
{
    Profile.SetPlayerLevel(3);
    Profile.Inventory.SetCurrency(CurrencyType::Basic, 20);
    // What the profile was given above, which goes ahead of a report's own parameters. No premium
    // currency was set, hence the 0.
    const std::string base = " player_level=3 total_basic=20 total_premium=0";
    const ItemInstanceDefinition slug{.ItemRarity = Data::ItemRarityType::Elite, .ItemLevel = 2, .ResourceId = "slug"};
    struct Case {
        std::function<void()> Report;
        std::string Line;
    };
    for (const Case& c : {
             Case{[&] { Manager.ReportSpentCurrency(CurrencyType::Premium, 5); },
                  "player_spent_premium_currency" + base + " price_amount=5"},
             Case{[&] { Manager.ReportLootCurrency(CurrencyType::Basic, 7); },
                  "player_receive_loot" + base + " loot_amount=7 loot_item_id=basic"},
             Case{[&] { Manager.ReportBuyItem(slug, {CurrencyType::Basic, 9}, "shop"); },
                  "player_receive_loot" + base +
                      " loot_amount=1 loot_item_id=slug loot_item_rarity=Elite "
                      "loot_item_level=2 loot_source=shop loot_price=9 "
                      "loot_price_type=Basic"},
             Case{[&] { Manager.ReportBuyShopOffer("", {slug, slug}, {CurrencyType::Premium, 4}); },
                  "player_shop_purchase" + base +
                      " shop_id=no_shop loot_amount=2 price_currency=Premium "
                      "price_amount=4"},
             Case{[&] { Manager.ReportScreenChange("inventory"); },
                  "screen_change" + base + " scene_id=inventory action="},
             Case{[&] { Manager.ReportSurveyPrompted("s1", false); },
                  "survey_prompted" + base + " survey_id=s1 action=dismissed_survey"},
         }) {
        c.Report();
        EXPECT_EQ(Take(), std::vector{c.Line});
    }
    // One call sends two events. The report does not change the profile, so the first still says
    // level 3 and just the second carries the 7.
    Manager.ReportPlayerLevelUp(7);
    EXPECT_EQ(Take(), (std::vector<std::string>{"player_level_up" + base, "player_level_up_7 player_level=7"}));
}

TEST_F(Analytics, AttributesEachLevelOnce)
{
    Profile.SetPlayerLevel(1);
    Profile.SetNodeIdCompleted("level_old");
    const auto win = [this](const std::string& levelId) {
        Data::LevelSetupDataT form;
        form.LevelId = levelId;
        const auto level = Data::ToRecord(form);
        Manager.ReportLevelState(EncounterState::Won, *level);
        std::string names;
        // Keeps the event's name alone. A line without a space has no parameters and is kept
        // whole.
        for (const std::string& line : Take())
            names += line.substr(0, line.find(' ')) + " ";
        return names;
    };
    EXPECT_EQ(win("level_old"), "level_complete ") << "it was won in an earlier run";
    // The test does not mark the level as won between these two calls, so the report itself must
    // see to it that the second win sends no more than level_complete.
    EXPECT_EQ(win("Level_Chapter1_Stage9"), "level_complete af_tutorial_completion Level_Chapter1_Stage9 ");
    EXPECT_EQ(win("Level_Chapter1_Stage9"), "level_complete ");
}

TEST(FileAnalyticsSink, WritesNothingWhileThePlayerDoesNotAllowIt)
{
    const TestPlayer player;
    Preferences preferences(player.Folder + "/preferences.json");
    const std::string path = player.Folder + "/analytics.txt";
    // Made once and kept while the preference is unset, then 0, then 1, so it has to be read at
    // each Send.
    FileAnalyticsSink sink(preferences, path);
    sink.Send("unasked", {});
    preferences.Set("dataPref", 0);
    sink.Send("refused", {});
    // An unset preference counts as a refusal, just like 0.
    EXPECT_FALSE(Files::Read(path));
    preferences.Set("dataPref", 1);
    sink.Send("level_start", {{"player_level", 3}, {"level_id", "one \"two\""}});
    EXPECT_EQ(*Files::Read(path), "{\"event\":\"level_start\",\"player_level\":3,\"level_id\":\"one \\\"two\\\"\"}\n");
}
