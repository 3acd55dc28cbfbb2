#include "data/Damage.h"
#include "engine/TestEngine.h"
#include "engine/draw/TextRenderer.h"
#include "engine/scene/Scene.h"
#include "hud/feedback/TextFeedbackManager.h"

#include <gtest/gtest.h>

using QvSim::Damage;

namespace
{
struct TextFeedback : testing::Test {
    Engine Game{TestOptions()};
    TextFeedbackManager* Texts = nullptr;

    void SetUp() override
    {
        Game.Scenes.Open("Texts",
                         [this](Scene& scene) { Texts = &scene.AddObject("Texts").Add<TextFeedbackManager>(); });
    }
    // Without colours.
    std::vector<std::string> Shown() const
    {
        std::vector<std::string> shown;
        for (const TextRenderer* text : Texts->Object().GetAllBelow<TextRenderer>()) {
            std::string words = text->Text();
            for (std::size_t tag; (tag = words.find("<color")) != std::string::npos;)
                words.erase(tag, words.find('>', tag) + 1 - tag);
            words.erase(words.find("</color>"), 8);
            shown.push_back(words);
        }
        return shown;
    }
};
} // namespace

TEST_F(TextFeedback, NamesTheKindThatMakesUpMostOfTheDamage)
{
    struct Case {
        Damage Hit;
        const char* Words;
    };
    const Case cases[] = {
        {Damage(30, 20, 0, 0, 0, 0), "-50<sprite name=\"Pictures/hud/damage_physical\">"},
        {Damage(0, 3, 0, 0, 0, 0), "-3<sprite name=\"Pictures/hud/damage_fire\">"},
        {Damage(25, 25, 0, 0, 0, 0), "-50"}, // no kind has more than half
        {Damage(0, 0, 0, 0, 100, 0), "-100"},
        {Damage(0, 0, 0, 0, 0, 15), "+15<sprite name=\"Pictures/hud/damage_healing\">"},
    };
    float x = 0;
    for (const Case& c : cases) {
        Texts->ShowDamage({x += 5, 0, 0}, 2, c.Hit);
        EXPECT_EQ(Shown().front(), c.Words);
        Game.Step(1.6); // its time is up
        EXPECT_TRUE(Shown().empty());
    }
}

TEST_F(TextFeedback, AddsUpWhatHitsTheSamePlaceAndNeverShowsMoreThanItHas)
{
    const Damage hit(2, 0, 0, 0, 0, 0);
    Texts->ShowDamage({0, 0, 0}, 2, hit);
    Texts->ShowDamage({0.5f, 0, 0}, 2, hit);
    ASSERT_EQ(Shown().size(), 1u);
    EXPECT_EQ(Shown().front().substr(0, 2), "-4");
    Texts->ShowDamage({0, 0, 0}, 2, Damage(0, 0, 0, 0, 0, 1)); // healing has a number of its own
    EXPECT_EQ(Shown().size(), 2u);

    for (int i = 0; i < 100; ++i)
        Texts->ShowResource({}, 2, i);
    EXPECT_EQ(Shown().size(), static_cast<std::size_t>(TextFeedbackManager::PoolSize));
    Game.Step(1.1);
    Texts->ShowResource({}, 2, 7);
    EXPECT_EQ(Shown().size(), 3u);
}

TEST_F(TextFeedback, TellsOfALongFightInSeveralNumbers)
{
    for (int tenth = 0; tenth < 50; ++tenth) {
        Texts->ShowDamage({}, 2, Damage(1, 0, 0, 0, 0, 0));
        ASSERT_EQ(Shown().size(), 1u);
        EXPECT_LE(std::stoi(Shown().front().substr(1)), 16) << "more than a moment's hits";
        Game.Step(0.1);
    }
}

TEST_F(TextFeedback, WritesNamesOfPowersThatAreCastTogetherAboveEachOther)
{
    float aside = 0; // less than their width
    for (const char* name : {"Soup Weather", "Spare Shells", "Snow Day"}) {
        Texts->ShowEnemysPowerName({1 + aside, 0, 1 - aside}, name);
        aside += 1.2f;
        Game.Step(0.2);
    }
    std::vector<float> heights;
    for (const TextRenderer* text : Texts->Object().GetAllBelow<TextRenderer>())
        heights.push_back(text->Object().Position().Y);
    ASSERT_EQ(heights.size(), 3u);
    std::ranges::sort(heights);
    EXPECT_GT(heights[1] - heights[0], 0.6f);
    EXPECT_GT(heights[2] - heights[1], 0.6f);
}

TEST_F(TextFeedback, ShowsOneNumberForAllThatAPowerDoes)
{
    const Damage hit(0, 10, 0, 0, 0, 0);
    for (int second = 0; second < 3; ++second) {
        Texts->ShowPower(7, {3, 0, 0}, hit, true);
        Texts->ShowPower(7, {3, 0, 0}, hit, true);
        ASSERT_EQ(Shown().size(), 1u);
        EXPECT_NE(Shown().front().find("-" + std::to_string(20 * (second + 1))), std::string::npos) << Shown().front();
        Game.Step(1);
    }
    Texts->ShowPower(8, {3, 0, 0}, hit, false);
    EXPECT_EQ(Shown().size(), 2u) << "another power";
    Game.Step(1.6);
    EXPECT_TRUE(Shown().empty());
}
