#include "menus/developer/UIDebugMapPanel.h"

#include "base/Log.h"
#include "base/Preferences.h"
#include "data/QvDataLibrary.h"
#include "encounters/ArenaEncounterGenerationService.h"
#include "encounters/ISceneManager.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "items/loadouts/LoadoutFromRecipe.h"
#include "look/Build.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/assets/GameAssetLibrary.h"
#include "look/widgets/Dropdown.h"
#include "look/widgets/UICheckboxButton.h"
#include "menus/developer/DebugUIOptionPanel.h"
#include "menus/developer/RememberedChoice.h"
#include "menus/developer/UILevelAndAISelector.h"
#include "menus/team/UIChooseLoadoutPanel.h"
#include "profile/LoadoutManager.h"

using QvSim::TeamNumber;

namespace
{
const std::string Remembered = "DevTools.UIDebugMapPanel."; // before the name of each control
const std::string SavedLoadout = "Player's Saved Loadout";

template <class T>
std::vector<std::string> KeysOf(const Data::DataGroup<T>& records)
{
    const auto keys = records.AllKeys();
    return {keys.begin(), keys.end()};
}

class UIDebugMapPanel final : public Component
{
public:
    Dropdown* DropdownMap = nullptr; // set by the template, like what follows
    Dropdown* DropdownEnvironment = nullptr;
    Dropdown* DropdownPlayerLoadout = nullptr;
    Dropdown* DropdownOpponentLoadout = nullptr;
    Dropdown* DropdownOpponentAiRecipe = nullptr;
    Dropdown* DropdownPartnerLoadout = nullptr;
    Dropdown* DropdownPartnerAiRecipe = nullptr;
    UICheckboxButton* ToggleAIPartner = nullptr;
    Button* ButtonSelectMap = nullptr;

    void Inject(Container& services) override
    {
        _encounters = &services.Get<ArenaEncounterGenerationService>();
        _chooseLoadout = &services.Get<UIChooseLoadoutPanel>();
        _loadouts = &services.Get<LoadoutManager>();
        _scenes = &services.Get<ISceneManager>();
        _preferences = &services.Get<Preferences>();
        _dataLib = &services.Get<Data::QvDataLibrary>();
        _playerLevel = &services.Get<ILocalProfile>().ReactivePlayerLevel();

        const std::vector<std::string> loadouts = KeysOf(_dataLib->LoadoutRecipes), minds = KeysOf(_dataLib->AiRecipes);
        std::vector<std::string> ownLoadouts = loadouts;
        ownLoadouts.insert(ownLoadouts.begin(), SavedLoadout);
        Configure(*DropdownMap, services.Get<GameAssetLibrary>().MapNames(), "dropdownMap");
        Configure(*DropdownEnvironment, services.Get<ArenaAssetLibrary>().ArenaEnvironments.Keys(),
                  "dropdownEnvironment");
        Configure(*DropdownPlayerLoadout, ownLoadouts, "dropdownPlayerLoadout");
        ConfigureWithRememberedBool(*ToggleAIPartner, "toggleAIPartner", false);
        Configure(*DropdownOpponentLoadout, loadouts, "dropdownOpponentLoadout");
        Configure(*DropdownPartnerLoadout, loadouts, "dropdownPartnerLoadout");
        Configure(*DropdownOpponentAiRecipe, minds, "dropdownOpponentAiRecipe", true);
        Configure(*DropdownPartnerAiRecipe, minds, "dropdownPartnerAiRecipe", true);
        ButtonSelectMap->RunOnPress([this] { return OnPressedLaunch(); });
    }

private:
    void Configure(Dropdown& dropdown, const std::vector<std::string>& values, const std::string& name,
                   bool allowNone = false)
    {
        RememberChoice(dropdown, values, *_preferences, Remembered + name, allowNone);
    }

    void ConfigureWithRememberedBool(UICheckboxButton& toggle, const std::string& name, bool defaultState)
    {
        const std::string key = Remembered + name;
        toggle.SetIsChecked(_preferences->GetInt(key, defaultState) == 1);
        toggle.OnToggled.Subscribe([this, key](bool isOn) { _preferences->Set(key, int(isOn)); });
    }

    // False when the loadout is missing.
    bool TryAdd(ArenaEncounterSetup& encounter, TeamNumber team, const Dropdown& loadout, const Dropdown& mind) const
    {
        const std::string id = ChosenIn(loadout);
        const auto recipe = id.empty() ? nullptr : _dataLib->LoadoutRecipes.TryGet(id);
        if (!recipe)
            return false;
        encounter.EncounterAiPlayerBehaviourConfigs.push_back(
            _encounters->GenerateAiArenaPlayerBehaviourConfig(team, _playerLevel->Value(), *recipe, ChosenIn(mind)));
        return true;
    }

    Task<> OnPressedLaunch()
    {
        ArenaEncounterSetup encounter{.MapId = ChosenIn(*DropdownMap), .EncounterLevel = _playerLevel->Value()};
        if (encounter.MapId.empty())
            return Refuse("Attempted to launch UIDebugMapPanel, but unable to without a valid mapId");
        if (!TryAdd(encounter, TeamNumber::AwayTeam, *DropdownOpponentLoadout, *DropdownOpponentAiRecipe))
            return Refuse("Tried to launch without specifying an opponent loadout");
        if (ToggleAIPartner->IsChecked() &&
            !TryAdd(encounter, TeamNumber::HomeTeam, *DropdownPartnerLoadout, *DropdownPartnerAiRecipe))
            return Refuse("Tried to launch without specifying a partner loadout");

        const std::string loadout = ChosenIn(*DropdownPlayerLoadout);
        if (loadout == SavedLoadout) {
            _chooseLoadout->Show({.Name = encounter.MapId,
                                  .Description = "Debug: " + encounter.MapId,
                                  .Setup = encounter,
                                  .OnConfirm = [this, encounter] {
                                      return LaunchMap(encounter, *_loadouts->CurrentPlayerLoadout.Value());
                                  }});
            return {};
        }
        const auto recipe = loadout.empty() ? nullptr : _dataLib->LoadoutRecipes.TryGet(loadout);
        if (!recipe)
            return Refuse("Tried to launch without specifying a valid player loadout");
        return LaunchMap(encounter, LoadoutFromRecipe(*recipe, _playerLevel->Value(), *_dataLib));
    }

    static Task<> Refuse(const char* why)
    {
        Log::Error(why);
        return {};
    }

    // Nothing counts for the profile.
    Task<> LaunchMap(const ArenaEncounterSetup& encounter, PlayerItemLoadout loadout) const
    {
        return _scenes->LoadArena(_encounters->GenerateArenaConfig(
            ChosenIn(*DropdownEnvironment), _playerLevel->Value(), encounter, std::move(loadout)));
    }

    const ArenaEncounterGenerationService* _encounters = nullptr;
    UIChooseLoadoutPanel* _chooseLoadout = nullptr;
    const LoadoutManager* _loadouts = nullptr;
    ISceneManager* _scenes = nullptr;
    Preferences* _preferences = nullptr;
    const Data::QvDataLibrary* _dataLib = nullptr;
    const SavedValue<int>* _playerLevel = nullptr;
};
} // namespace

void AddUIDebugMapPanel(DebugUIOptionPanel& panel)
{
    DebugUIProceduralOptionsContainer& container = AddDebugUIProceduralOptionsContainer(panel);
    container.SetColumns(2);
    SceneObject& options = container.ButtonContainer->Object();
    options.AddWith<UIDebugMapPanel>([&](UIDebugMapPanel& made) {
        made.DropdownMap = &container.AddChoice("Map");
        made.DropdownEnvironment = &container.AddChoice("Land");
        made.DropdownOpponentLoadout = &container.AddChoice("Opponent");
        made.DropdownOpponentAiRecipe = &container.AddChoice("AI");
        made.DropdownPlayerLoadout = &container.AddChoice("Your team");
        made.ToggleAIPartner = &container.AddToggle("A partner at your side", false);
        made.DropdownPartnerLoadout = &container.AddChoice("Partner");
        made.DropdownPartnerAiRecipe = &container.AddChoice("Partner's AI");
        made.ButtonSelectMap = &container.AddButton("Launch", {});
        ChangePlate(*made.ButtonSelectMap, Plate::Green);
    });
    container.AddSectionTextDivider("Or the battle of a level:");
    options.AddWith<UILevelAndAISelector>([&](UILevelAndAISelector& made) {
        made.DropdownMap = &container.AddChoice("Level");
        made.DropdownEnvironment = &container.AddChoice("Its land");
        made.ButtonLaunch = &container.AddButton("Launch level", {});
    });
}
