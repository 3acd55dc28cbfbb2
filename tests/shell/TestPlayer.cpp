/*
 * Writes the save file that a test's game finds in its player's folder. The constructor builds the
 * beginner's save first, adds to its inventory and loadout if a full team is asked for, and
 * serializes the result last, so changes to the save have to come before that step.
 */
#include "shell/TestPlayer.h"

#include "schema/save_forms.h"

TestPlayer::TestPlayer(TestTeam team)
{
    using enum Data::ItemCategoryType;
    // A loadout names its items by InstanceId, not by ResId: "bldg_basic" is listed there as
    // "my_bldg_basic", so both sides have to keep the prefix.
    const auto item = [](Data::ItemCategoryType category, const std::string& id, int level) {
        return Data::ItemInstanceDataT{
            .Category = category, .Level = level, .ResId = id, .InstanceId = "my_" + id, .ChildrenIds = {{}}};
    };
    Data::LocalSaveDataT save{.CompatVersion = 2, .PlayerLevel = 1};
    save.Inventory = {.Units = {{item(Unit, "unit_cat_infantry", 1), item(Unit, "slug_dotling", 1)}},
                      .Gorvalds = {{item(Gorvald, "gorvald_boots_training", 5)}}};
    save.Inventory->Gorvalds->front().ChildrenIds = {{"cmda_flame_strike"}};
    save.Loadouts = {
        {{.GorvaldId = "my_gorvald_boots_training", .UnitIds = {{"my_unit_cat_infantry", "my_slug_dotling"}}}}};
    if (team == TestTeam::Full) {
        Data::SavedLoadoutDataT& loadout = save.Loadouts->front();
        // The beginner's save has neither of these two lists, so they have to exist before the
        // loops push into them.
        save.Inventory->Buildings.emplace();
        loadout.TowerIds.emplace();
        for (const char* id : {"slug_sparkplug", "slug_zoomer"}) {
            save.Inventory->Units->push_back(item(Unit, id, 1));
            loadout.UnitIds->push_back(std::string("my_") + id);
        }
        for (const char* id : {"bldg_basic", "bldg_snowglobe", "bldg_lobber", "bldg_campfire"}) {
            save.Inventory->Buildings->push_back(item(Building, id, 1));
            loadout.TowerIds->push_back(std::string("my_") + id);
        }
        save.Inventory->Gorvalds->front().ChildrenIds = {{"cmda_flame_strike", "cmda_healing_rain", "cmda_drop_in"}};
    }
    save.CompletedNodeIds = {{"a battle", "level_1_won"}};
    Files::Write(Folder + "/local_save.dat", Data::SerializeToBinary(save));
}
