#include "data/ContentFolder.h"
#include "data/json/BattleVersion.h"
#include "data/json/IdleValues.h"
#include "data/json/JsonRecords.h"
#include "data/json/RecordNeeds.h"
#include "schema/design_generated.h"

#include <gtest/gtest.h>

using namespace Data;

TEST(JsonRecords, SayWhereAndWhyTheyRefuse)
{
    JsonRecords records(ContentFolder::FromEnvironment().SchemaFolder());
    struct Case {
        const char* Json;
        const char* Reason;
    };
    for (const auto& [json, reason] :
         {Case{"{\n\"ResId\": \"a\", \"Elemnts\": [] }", "effects/a.json:2"},
          Case{R"({"ResId": "a", "Elemnts": [] })", "unknown field: Elemnts"},
          Case{R"({"ResId": "a"})", "required field is missing: Elements"},
          Case{R"({"ResId": "a", "Elements": [{}]})", "required field is missing: Element "},
          Case{R"({"ResId": "a", "Elements": [], "Tags": "Hearty"})", "unknown enum value: Hearty"},
          Case{R"({"ResId": "a", "Elements": [{"Element_type": "ElementStatModData", "Element": {"Value": []}}]})", ""},
          Case{R"({"ResId": "a", "Elements": [)", ""}, Case{"", ""}}) {
        try {
            records.Compile("StatusEffectData", json, "effects/a.json");
            ADD_FAILURE() << json;
        } catch (const BadRecord& error) {
            EXPECT_NE(std::string(error.what()).find(reason), std::string::npos) << error.what();
        }
        // A refused text leaves nothing behind.
        const auto effect = records.Read<StatusEffectData>(
            "StatusEffectData", R"({"ResId": "b", "Tags": "Buff", "Elements": [],})", "effects/b.json");
        EXPECT_EQ(Text(effect->ResId()), "b");
        EXPECT_EQ(effect->Tags(), StatusEffectTags::Buff);
    }
    EXPECT_THROW(records.Compile("NoSuchData", "{}", "x"), BadRecord);
}

TEST(IdleValues, AreRefusedWithTheirLine)
{
    struct Case {
        const char *Type, *Line;
        bool IsIdle;
    };
    for (const Case& c :
         {Case{"StatusEffectData", R"("Combine": "Highest")", false},
          Case{"StatusEffectData", R"("Combine": "Latest")", true},
          Case{"StatusEffectData", R"("StatType": "Resistances")", true},
          Case{"IslandData", R"("PowerCurve": [1])", true}, Case{"WorldCavernData", R"("PowerCurve": [1])", false},
          Case{"UnitAgentData", R"("Conditionals": "LowHealth NotHaveThisEffect")", true},
          Case{"UnitAgentData", R"("TriggerFlags": "OnDeath")", true},
          Case{"DefenseTowerData", R"("Stat": "AttackRange")", true},
          Case{"UnitAgentData", R"("Stat": "AttackRange")", false},
          Case{"DefenseTowerData", R"("Range": 5.0, "More": { "Range": 5 })", false},
          Case{"DefenseTowerData", R"("Range": 5, "More": { "Range": 4.5 })", true}}) {
        std::string refused;
        try {
            Data::RefuseIdleValues(c.Type, std::string("{\n") + c.Line + "\n}", "file");
        } catch (const Data::BadRecord& error) {
            refused = error.what();
        }
        EXPECT_EQ(refused.starts_with("file:2: "), c.IsIdle) << c.Line << ": " << refused;
    }
}

TEST(RecordNeeds, FollowWhatARecordNames)
{
    JsonRecords records(ContentFolder::FromEnvironment().SchemaFolder());
    struct Case {
        const char *Type, *Json;
        const char* Needs; // an address among others, or why the record is refused
    };
    for (const auto& [type, json, needs] :
         {Case{"GorvaldAbilityData", R"({"ResId": "a", "Dispenser": {"EffectId": "wet", "Targets": {}}})",
               "StatusEffects/wet"},
          Case{"GorvaldAbilityData", R"({"ResId": "a"})", "Icons/Abilities/a"},
          Case{"GorvaldAbilityData", R"({"ResId": "a", "Dispenser": {}})", "records/a.json: a dispenser has Targets"},
          Case{"GorvaldAbilityData", R"({"ResId": "b"})",
               "records/a.json: ResId is \"b\": it has to be called like its file"},
          Case{"LoadoutRecipeData", R"({"Units": [{"ResId": "slug_dotling"}]})", "SlugAgents/slug_dotling"},
          Case{"LevelSetupData", R"({"LevelId": "a", "FirstTimeRewards": [{"Category": "Gorvald", "ResId": "g"}]})",
               "Gorvalds/g"},
          Case{"AiRecipeData", R"({"AIScriptableTask": [{"Task": "DisplayDialogue", "TaskParameters": ["hello"]}]})",
               "Stories/hello"},
          Case{"EffectData", R"({"Parts": [{"Particles": "soot"}]})", "Particles/soot"},
          Case{"EffectData", R"({"Parts": [{"Size": 2}]})",
               "records/a.json: a part of an effect has Particles, a Wave, a Sound or a Shake"},
          Case{"GorvaldData", R"({"ResId": "a", "Stats": [{"Level": 2}, {"Level": 1}]})",
               "records/a.json: Stats have to rise from Level to Level"}}) {
        std::set<std::string> found;
        try {
            for (const NeededAsset& needed :
                 FindNeededAssets(type, records.Compile(type, json, "records/a.json"), "records/a.json"))
                found.insert(needed.Address);
        } catch (const BadRecord& error) {
            found.insert(error.what());
        }
        EXPECT_TRUE(found.contains(needs)) << json << ": " << testing::PrintToString(found);
    }
}

TEST(BattleVersion, ChangesWithWhatDecidesABattleAlone)
{
    const auto versionOf = [](const std::string& slug, const std::string& hashes = "hash 50 a1") {
        BattleVersion version(ContentFolder::FromEnvironment().SchemaFolder());
        version.AddRecord("UnitAgentData", "{\"TowerData\": {}, \"Stats\": [], " + slug + "}", "slug_a.json");
        version.AddText(hashes, "duel/hashes.txt");
        return version.Number();
    };
    const std::string slug =
        R"("UnitCost": 4, "Name": "Ann", "Abilities": [{"Projectile": {"ResId": "pea", "Speed": 2}}])";
    const std::int64_t version = versionOf(slug);
    EXPECT_GT(version, 0);
    struct Case {
        const char *From, *To;
        bool IsSameBattle;
    };
    for (const auto& [from, to, isSameBattle] :
         {Case{"Ann", "Ben", true}, Case{"pea", "bean", true}, Case{"4, ", "4,   ", true}, Case{"4", "5", false},
          Case{"\"Speed\": 2", "\"Speed\": 3", false}, Case{"\"UnitCost\"", "\"BuildAmount\"", false}}) {
        std::string changed = slug;
        changed.replace(changed.find(from), std::string(from).size(), to);
        EXPECT_EQ(versionOf(changed) == version, isSameBattle) << changed;
    }
    EXPECT_NE(versionOf(slug, "hash 50 a2"), version);
}
