#pragma once
#include "encounters/ArenaConfig.h"
#include "engine/container/Injectable.h"

#include <optional>

class ProfileInterface;
namespace Data
{
struct QvDataLibrary;
}

// Where the game begins for somebody who has won nothing yet: the first stage of the first island.
class FirstLaunchController final : public Injectable
{
public:
    static constexpr const char* FirstIslandId = "island_interlands";
    static constexpr const char* FirstLevelId = "level_chapter1_stage1";

    std::optional<ArenaConfig> TryCreateArenaConfig(); // none, and a line in the log, when something of it is missing

    void Inject(Container& services) override;

private:
    Container* _services = nullptr;
    Data::QvDataLibrary* _library = nullptr;
    ProfileInterface* _profile = nullptr;
};
