/*
 * Checks a settings handler whose slots share one dummy: a change made to it shows up under
 * another slot's name, and saving does not raise OnSaved.
 */
#include "spare/engine/DummySaveSlotManager.h"

#include <gtest/gtest.h>

TEST(DummySaveSlots, AreOneForAllAndNeverWritten)
{
    CustomStoryEngineSettingsStateHandler settings;
    settings.OnSaved.Subscribe([](const std::string&) { ADD_FAILURE() << "nothing is saved"; });
    settings.SaveAsync("a", {{"speed", "1"}}).Forget();
    settings.DummyInstance()["speed"] = "80";
    EXPECT_EQ(settings.LoadAsync("a").Value(), &settings.DummyInstance());
    EXPECT_EQ(settings.LoadOrDefaultAsync("b").Value()->at("speed"), "80");
    EXPECT_TRUE(settings.SaveSlotExists("c"));
}
