#include "shell/TestPlayer.h"

#include "base/Files.h"
#include "schema/save_forms.h"

#include <filesystem>
#include <unistd.h>

TestPlayer::TestPlayer() : Folder(std::filesystem::temp_directory_path() / ("player_" + std::to_string(getpid())))
{
    using enum Data::ItemCategoryType;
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
    save.CompletedNodeIds = {{"a battle", "level_1_won"}};
    std::filesystem::remove_all(Folder);
    Files::SetPlayerFolder(Folder);
    Files::Write(Folder + "/local_save.dat", Data::SerializeToBinary(save));
}

TestPlayer::~TestPlayer()
{
    std::filesystem::remove_all(Folder);
}
