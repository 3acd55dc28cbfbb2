#include "hud/developer/ArenaUIDebugUnitCombatPanel.h"

#include "arena/commands/UnscheduledLocalCommand.h"
#include "arena/teams/ArenaTeamManager.h"
#include "base/Log.h"
#include "base/Text.h"
#include "data/QvDataLibrary.h"
#include "engine/container/Container.h"
#include "engine/layout/ColumnLayout.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextField.h"
#include "items/generation/ItemDefGenerator.h"
#include "items/instances/ItemInstanceFactory.h"
#include "look/Build.h"
#include "look/layout/UIGridSpanLayoutGroup.h"
#include "look/widgets/Dropdown.h"
#include "look/windows/UIStackedPanel.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

#include <charconv>

using namespace QvSim;

namespace
{
// One half of the panel: the slugs of one player.
class ArenaUIDebugUnitCombatContent final : public Component
{
public:
    bool IsLocal = false; // set by the template, like what follows
    Dropdown* Unit = nullptr;
    Slider* Level = nullptr;
    Slider* UpgradeRank = nullptr;
    Slider* Amount = nullptr;

    void Inject(Container& services) override
    {
        _library = &services.Get<Data::QvDataLibrary>();
        _teams = &services.Get<ArenaTeamManager>();
        _world = &services.Get<SimWorld>();
        _orders = &services.Get<Subject<UnscheduledLocalCommand>>();
        for (const std::string& slug : _library->SlugAgents.AllKeys())
            Unit->Add(slug);
    }

    void QueueUnits()
    {
        const auto slug = ItemInstanceFactory(*_library).TryCreateSlug(ItemDefGenerator(*_library).GenerateSpecificItem(
            Data::ItemCategoryType::Unit, Data::ItemRarityType::Normal, int(Level->Get()), Unit->Label()));
        SimPlayer* owner = Owner();
        if (!slug || !owner)
            return Log::Error("Could not create debug combat button for unit " + Unit->Label());
        _slugs.push_back(slug);
        UnitUpgrades upgrades;
        upgrades.Configure(*slug);
        while (upgrades.NumLevelsUpgraded < int(UpgradeRank->Get()) && upgrades.HasUpgradeLevelsRemaining())
            upgrades.ApplyNextUpgrade();
        owner->SlugPen.Add(*slug, upgrades.Stats, upgrades.NumLevelsUpgraded, int(Amount->Get()));
    }

    void Send() // to the enemy's nexus
    {
        SimPlayer* owner = Owner();
        const SimTeam* enemy = owner ? _teams->GetFirstEnemySimTeam(owner->CurrentTeam->TeamNumber) : nullptr;
        const Nexus* nexus = enemy ? _world->Querier->Bases.TryGetNexus(enemy->TeamNumber) : nullptr;
        if (!nexus)
            return;
        SimCommand_SpawnUnitGroup order;
        order.PlayerNumber = owner->PlayerNumber.Value;
        order.Target = WaypointTargetData(nexus->Position);
        _orders->Publish({owner, order});
    }

private:
    SimPlayer* Owner() const
    {
        for (ArenaPlayer* player : _teams->ActiveArenaPlayers())
            if (_teams->IsLocalPlayer(&player->Player) == IsLocal)
                return &player->Player;
        return nullptr;
    }

    const Data::QvDataLibrary* _library = nullptr;
    const ArenaTeamManager* _teams = nullptr;
    const SimWorld* _world = nullptr;
    Subject<UnscheduledLocalCommand>* _orders = nullptr;
    std::vector<std::shared_ptr<SlugItemInstance>> _slugs; // of which some may still be in a pen or in the field
};

// A number that can be typed or slid.
Slider& AddNumber(SceneObject& column, const std::string& name, int least, int greatest)
{
    AddWords(column, name + "Text", name, Look::SmallSize, Look::Paper);
    SceneObject& row = AddRow(column, name, 30);
    TextField& input = AddTextField(row, "Input", "");
    input.WholeNumbersOnly = true;
    input.Rect().SetSizeDelta({96, 64});
    Slider& slider =
        AddSlider(row, "Slider", float(least), [&input](float value) { input.SetQuietly(ToText(int(value))); });
    slider.Rect().SetSizeDelta({176, 64});
    slider.SetRange(float(least), float(greatest), true);
    input.SetQuietly(ToText(least));
    input.OnChanged.Subscribe([&slider](const std::string& text) {
        int number = 0;
        if (std::from_chars(text.data(), text.data() + text.size(), number).ec == std::errc())
            slider.Set(float(number));
    });
    return slider;
}

void AddContent(SceneObject& panel, const std::string& name, bool isLocal)
{
    SceneObject& column = panel.AddChild(name);
    column.Add<UIGridSpanLayoutElement>().ColStartIndex = isLocal ? 1 : 0;
    column.Add<ColumnLayout>().Spacing = 4;
    AddWords(column, "Title", name, 22, Look::Gold);
    column.AddWith<ArenaUIDebugUnitCombatContent>([&](ArenaUIDebugUnitCombatContent& content) {
        content.IsLocal = isLocal;
        content.Unit = &AddDropdown(column, "Unit", {});
        content.Level = &AddNumber(column, "Level", 1, 50);
        content.UpgradeRank = &AddNumber(column, "Rank", 0, 5);
        content.Amount = &AddNumber(column, "Amount", 1, 30);
        SceneObject& buttons = AddRow(column, "Buttons");
        for (auto [label, press] : {std::pair{"Queue", &ArenaUIDebugUnitCombatContent::QueueUnits},
                                    {"Send", &ArenaUIDebugUnitCombatContent::Send}})
            AddButton(buttons, label, Plate::Blue, label, [&content, press] { (content.*press)(); })
                .Rect()
                .SetSizeDelta({146, Look::Thumb});
    });
}
} // namespace

SceneObject& AddArenaUIDebugUnitCombatPanel(SceneObject& hud)
{
    return hud.AddChild("UnitCombat", [](SceneObject& panel) {
        panel.Rect()->Place(Anchor::Center, {0, 0}, {680, 546});
        AddSheet(panel, "Sheet", "Pictures/panels/panel_dark").TakesHits = true;
        auto& halves = panel.Add<UIGridSpanLayoutGroup>();
        halves.Cols = 2;
        halves.GutterSize = 16;
        halves.Padding = Padding::All(20);
        AddContent(panel, "Computer", false);
        AddContent(panel, "You", true);
        panel.Add<UIStackedPanel>();
        panel.SetActive(false);
    });
}

bool ToggleAIBehaviour(ArenaTeamManager& teams)
{
    bool areThinking = false;
    for (const ArenaPlayer* player : teams.ActiveArenaPlayers()) {
        const auto& setup = teams.GetArenaPlayerConfig(player->PlayerNumber())->ArenaPlayerBehaviourConfig.AISetup;
        if (player->Player.AI)
            teams.TurnAIIntoPlayer(player->PlayerNumber());
        else if (setup)
            teams.TurnPlayerIntoAI(player->PlayerNumber(), *setup);
        areThinking |= player->Player.AI != nullptr;
    }
    return areThinking;
}
