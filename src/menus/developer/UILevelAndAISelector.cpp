#include "menus/developer/UILevelAndAISelector.h"

#include "base/Preferences.h"
#include "data/QvDataLibrary.h"
#include "encounters/ArenaEncounterGenerationService.h"
#include "encounters/ISceneManager.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/widgets/Dropdown.h"
#include "menus/developer/RememberedChoice.h"
#include "profile/LocalProfile.h"
#include "schema/design_generated.h"

void UILevelAndAISelector::Inject(Container& services)
{
    _encounters = &services.Get<ArenaEncounterGenerationService>();
    _player = &services.Get<ILocalProfile>();
    _library = &services.Get<Data::QvDataLibrary>();
    _scenes = &services.Get<ISceneManager>();
    auto& preferences = services.Get<Preferences>();
    const auto levels = services.Get<Data::QvDataLibrary>().Levels.AllKeys();
    RememberChoice(*DropdownMap, {levels.begin(), levels.end()}, preferences, "DevTools.UILevelSelector.levels");
    RememberChoice(*DropdownEnvironment, services.Get<ArenaAssetLibrary>().ArenaEnvironments.Keys(), preferences,
                   "DevTools.UILevelSelector.environment");
    ButtonLaunch->RunOnPress([this] { return Launch(); });
}

Data::Record<Data::LevelSetupData> UILevelAndAISelector::Selected() const
{
    const std::string level = ChosenIn(*DropdownMap);
    return level.empty() ? nullptr : _library->Levels.TryGet(level);
}

std::string UILevelAndAISelector::LevelSelection() const
{
    const auto level = Selected();
    return level ? Data::Text(level->MapId()) : "";
}

std::string UILevelAndAISelector::AISelection() const
{
    const auto level = Selected();
    return level ? Data::Text(level->AiRecipeId()) : "";
}

std::string UILevelAndAISelector::AILoadoutSelection() const
{
    const auto level = Selected();
    return level ? Data::Text(level->AiLoadoutId()) : "";
}

std::string UILevelAndAISelector::EnvSelection() const
{
    return ChosenIn(*DropdownEnvironment);
}

// Nothing counts for the profile.
Task<> UILevelAndAISelector::Launch()
{
    const std::string opponent = AILoadoutSelection();
    const auto loadout = opponent.empty() ? nullptr : _library->LoadoutRecipes.TryGet(opponent);
    if (!loadout)
        return {};
    const int level = _player->PlayerLevel();
    ArenaEncounterSetup battle{.MapId = LevelSelection(), .EncounterLevel = level};
    battle.EncounterAiPlayerBehaviourConfigs = {
        _encounters->GenerateAiArenaPlayerBehaviourConfig(QvSim::TeamNumber::AwayTeam, level, *loadout, AISelection())};
    return _scenes->LoadArena(_encounters->GenerateArenaConfig(EnvSelection(), level, std::move(battle),
                                                               _encounters->GetLocalPlayerItemLoadout(*_player)));
}
