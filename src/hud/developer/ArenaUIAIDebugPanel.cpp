#include "hud/developer/ArenaUIAIDebugPanel.h"

#include "arena/teams/ArenaTeamManager.h"
#include "base/Clock.h"
#include "base/Text.h"
#include "engine/container/Container.h"
#include "engine/ui/ScrollArea.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "sim/ai/AutonomousAIv1.h"

#include <cstdio>

using namespace QvSim;

namespace
{
constexpr float RefreshSeconds = 1;
constexpr float PanelWidth = 460;

std::string WithTwoDigits(Fixed value)
{
    char text[32];
    std::snprintf(text, sizeof text, "%.2f", value.ToDouble());
    return text;
}

std::string NameOf(const AITask& task)
{
    constexpr std::string_view Prefix = "AITask";
    const std::string name = task.Name;
    const std::size_t place = name.find(Prefix);
    return place == std::string::npos ? name : name.substr(place + Prefix.size());
}

std::string GenerateSummaryString(const SimPlayer& player, const AutonomousAIv1& ai)
{
    std::string summary =
        Format("PlayerNumber: {0}\nTeamNumber: {1}\n", player.PlayerNumber.Value, player.CurrentTeam->TeamNumber.Value);
    std::vector<std::string> lines;
    ai.PopulateStatusStrings(lines);
    for (const std::string& line : lines)
        summary += "\n" + line;
    for (const auto& task : ai.AllTasks()) {
        summary += Format(task->IsActive ? "\n<size=150%><color=orange>{0}</color></size> - "
                                           "<color=red><b><size=150%>{1}</size></b></color>"
                                         : "\n<size=150%><color=orange>{0}</color></size> - "
                                           "<color=yellow><size=150%>{1}</size></color>",
                          WithTwoDigits(task->Urgency), NameOf(*task));
        lines.clear();
        task->PopulateStatusStrings(lines);
        for (const std::string& line : lines)
            summary += "\n  - " + line;
        summary += "\n";
    }
    return summary;
}

class ArenaUIAIDebugPanel final : public Component
{
public:
    Text* Readout = nullptr; // set by the template

    void Inject(Container& services) override
    {
        _teams = &services.Get<ArenaTeamManager>();
        _clock = &services.Get<Clock>();
    }
    void OnEnable() override { _secondsLeft = 0; }
    void Update() override
    {
        _secondsLeft -= _clock->FrameTime();
        if (_secondsLeft > 0)
            return;
        _secondsLeft = RefreshSeconds;
        std::string all;
        for (const ArenaPlayer* player : _teams->ActiveArenaPlayers())
            if (const auto* ai = dynamic_cast<const AutonomousAIv1*>(player->Player.AI.get()))
                all += GenerateSummaryString(player->Player, *ai) + "\n";
        Readout->Set(all);
    }

private:
    const ArenaTeamManager* _teams = nullptr;
    const Clock* _clock = nullptr;
    float _secondsLeft = 0;
};
} // namespace

SceneObject& AddArenaUIAIDebugPanel(SceneObject& hud)
{
    SceneObject& panel = hud.AddChild("AI");
    panel.Rect()->Place(Anchor::Left, {0, 24}, {PanelWidth, 430});
    AddSheet(panel, "Sheet", "Pictures/panels/panel_dark");
    ScrollArea& area = AddScrollArea(panel, "Readout");
    area.Rect().Fill(16);
    Text& readout = AddParagraph(*area.Content, "Text", "", PanelWidth - 32, 15, Look::Paper);
    readout.Style.Bold = false;
    panel.AddWith<ArenaUIAIDebugPanel>([&](ArenaUIAIDebugPanel& made) { made.Readout = &readout; });
    panel.SetActive(false);
    return panel;
}
