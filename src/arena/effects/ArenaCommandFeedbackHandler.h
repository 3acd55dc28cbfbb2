#pragma once
#include "arena/commands/UnscheduledLocalCommand.h"
#include "engine/scene/Component.h"

class ArenaObjectManager;
class ArenaTeamManager;
class IArenaSimClient;

// Shows at once that an order of the local player was heard: it takes effect only in a later frame of the battle.
class ArenaCommandFeedbackHandler final : public Component
{
public:
    void Inject(Container& services) override;

private:
    void OnReceivedCommand(const UnscheduledLocalCommand& order);
    void ShowTowerOrder(std::uint64_t slotId);
    void ShowAbilityOrder(QvSim::SimPlayer& player, const QvSim::SimCommand_UseGorvaldAbility& order);

    Container* _services = nullptr;
    IArenaSimClient* _simClient = nullptr;
    ArenaTeamManager* _teams = nullptr;
    ArenaObjectManager* _views = nullptr;
};
