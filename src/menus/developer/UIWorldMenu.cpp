#include "menus/developer/UIWorldMenu.h"

#include "base/Log.h"
#include "cards/ItemTile.h"
#include "data/QvDataLibrary.h"
#include "encounters/ArenaEncounterGenerationService.h"
#include "encounters/ISceneManager.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/widgets/Dropdown.h"
#include "menus/developer/DebugUIOptionPanel.h"
#include "menus/developer/HomeUIEnvironmentDropdown.h"
#include "menus/team/UIChooseLoadoutPanel.h"
#include "profile/LoadoutManager.h"
#include "profile/saves/LocalTempSave.h"
#include "schema/design_generated.h"

namespace
{
constexpr float IconSize = 78;

void AddUISlugIcon(SceneObject& row, const std::string& slugId, int level)
{
    AddItemTile(row, slugId, {IconSize, IconSize})
        .ShowPicture(FindItemPicture(row, Data::ItemCategoryType::Unit, slugId), {}, level);
}

class UIWorldMenu final : public Component
{
public:
    DebugUIProceduralOptionsContainer* LevelSelectContainer = nullptr; // set by the template

    void Inject(Container& services) override
    {
        _library = &services.Get<Data::QvDataLibrary>();
        _encounters = &services.Get<ArenaEncounterGenerationService>();
        _profile = &services.Get<ILocalProfile>();
        _chooseLoadout = &services.Get<UIChooseLoadoutPanel>();
        _scenes = &services.Get<ISceneManager>();
        _loadouts = &services.Get<LoadoutManager>();
        _save = &services.Get<LocalTempSave>();
        for (const std::string id : {"level_horde", "level_horde_hard"})
            AddLevel(id);
        LevelSelectContainer->AddButton("Unlock all", [this] {
            _save->SetLevelIndexBeaten(int(_levelButtons.size()) - 1);
            RefreshLocks();
        });
        LevelSelectContainer->AddButton("Reset", [this] {
            _save->ClearLevelIndex();
            RefreshLocks();
        });
        Dropdown& lands = LevelSelectContainer->AddChoice("Land");
        _land = &lands.Object().AddWith<HomeUIEnvironmentDropdown>(
            [&](HomeUIEnvironmentDropdown& made) { made.Choice = &lands; });
        RefreshLocks();
    }

private:
    void AddLevel(const std::string& id)
    {
        const auto level = _library->Levels.TryGet(id);
        if (!level)
            return Log::Error("Cannot find level of id: " + id);
        SceneObject& container = LevelSelectContainer->ButtonContainer->Object();
        Button& button = AddEmptyButton(container, id, Plate::Red, [this, level] { ChooseLoadout(level); });
        button.Rect().SetHeight(DebugUIProceduralOptionsContainer::RowHeight);
        Text& title = AddWords(*button.Content, "Title", id, Look::TextSize, Look::Paper);
        title.Style.Alignment = TextAlignment::Left;
        title.Rect().Fill(22, 22, 0, 0);
        SceneObject& slugs = AddRow(*button.Content, "Enemy", 4);
        slugs.Rect()->SetPivot(Anchor::Right).SetAnchor(Anchor::Right).SetAnchoredPosition({-12, 2});
        if (const auto loadout = _library->LoadoutRecipes.TryGet(Data::Text(level->AiLoadoutId())))
            for (const auto* unit : Data::Each(loadout->Units()))
                AddUISlugIcon(slugs, Data::Text(unit->ResId()), unit->Level());
        _levelButtons.push_back(&button);
    }

    void RefreshLocks() const
    {
        for (int i = 0; i < int(_levelButtons.size()); ++i)
            _levelButtons[std::size_t(i)]->SetInteractable(i <= _save->GetCurrentLevelIndex());
    }

    void ChooseLoadout(const Data::Record<Data::LevelSetupData>& level) const
    {
        const ArenaConfig battle = _encounters->GenerateArenaConfig(*_profile, *level);
        _chooseLoadout->Show({.Name = Data::Text(level->LevelId()),
                              .Description = Data::Text(level->Description()),
                              .Setup = battle.Setup,
                              .OnConfirm = [this, battle] {
                                  return _scenes->LoadArena(_encounters->GenerateArenaConfig(
                                      _land->SelectedEnvironmentResLoc(), _profile->PlayerLevel(), battle.Setup,
                                      *_loadouts->CurrentPlayerLoadout.Value()));
                              }});
    }

    const Data::QvDataLibrary* _library = nullptr;
    const ArenaEncounterGenerationService* _encounters = nullptr;
    ILocalProfile* _profile = nullptr;
    UIChooseLoadoutPanel* _chooseLoadout = nullptr;
    ISceneManager* _scenes = nullptr;
    const LoadoutManager* _loadouts = nullptr;
    LocalTempSave* _save = nullptr;
    HomeUIEnvironmentDropdown* _land = nullptr;
    std::vector<Button*> _levelButtons; // as they were made
};
} // namespace

void AddUIWorldMenu(DebugUIOptionPanel& panel)
{
    DebugUIProceduralOptionsContainer& container = AddDebugUIProceduralOptionsContainer(panel);
    container.SetColumns(1);
    container.Object().AddWith<UIWorldMenu>([&](UIWorldMenu& menu) { menu.LevelSelectContainer = &container; });
}
