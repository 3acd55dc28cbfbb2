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
constexpr float ReadoutWidth = 428;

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

std::string GenerateSummaryString(const SimPlayer& player, const AutonomousAIv1& ai, std::vector<std::string>& lines)
{
    std::string summary =
        Format("PlayerNumber: {0}\nTeamNumber: {1}\n", player.PlayerNumber.Value, player.CurrentTeam->TeamNumber.Value);
    lines.clear();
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
} // namespace

void ArenaUIAIDebugPanel::Inject(Container& services)
{
    _arenaTeamManager = &services.Get<ArenaTeamManager>();
    _clock = &services.Get<Clock>();
    _players.ObserveMembership()
        .Subscribe([this](const ObservableListMembership<ArenaPlayer*>& member) { AddReadout(member); })
        .AddTo(*this);
}

void ArenaUIAIDebugPanel::Update()
{
    _secondsLeft -= _clock->FrameTime();
    if (_secondsLeft <= 0)
        Refresh();
}

void ArenaUIAIDebugPanel::Refresh()
{
    _secondsLeft = RefreshSeconds;
    _players.SnapTo(_arenaTeamManager->ActiveArenaPlayers());
    _refreshNow.Publish({});
}

void ArenaUIAIDebugPanel::AddReadout(const ObservableListMembership<ArenaPlayer*>& member)
{
    Text& readout = AddParagraph(*ClonedContentParent, "Player" + ToText(member.ListMember->PlayerNumber().Value), "",
                                 ReadoutWidth, Look::SmallSize, Look::Paper);
    readout.Style.Bold = false;
    member.Index.Subscribe([&readout](int index) { readout.Object().SetIndex(index); }).AddTo(readout);
    _refreshNow.Subscribe([this, &readout, player = member.ListMember] { UpdateRepresentation(readout, *player); })
        .AddTo(readout);
    readout.Add(member.CancellationToken.OnCancel([&readout] { readout.Object().Destroy(); }));
}

// Humans keep their thoughts to themselves.
void ArenaUIAIDebugPanel::UpdateRepresentation(Text& readout, const ArenaPlayer& player)
{
    const auto* ai = dynamic_cast<const AutonomousAIv1*>(player.Player.AI.get());
    readout.Object().SetActive(ai != nullptr);
    readout.Set(ai ? GenerateSummaryString(player.Player, *ai, _statusStrings) : "");
}

ArenaUIAIDebugPanel& AddArenaUIAIDebugPanel(SceneObject& hud)
{
    SceneObject& object = hud.AddChild("AI", [](SceneObject& panel) {
        panel.Rect()->SetAnchors({0, 0}, {0, 1}).SetPivot(Anchor::Left).SetAnchoredPosition({0, 34});
        panel.Rect()->SetSizeDelta({ReadoutWidth + 32, -264}); // between the energy and the slugs
        AddSheet(panel, "Sheet", "Pictures/panels/panel_dark");
        ScrollArea& area = AddScrollArea(panel, "Readouts");
        area.Rect().Fill(16);
        panel.AddWith<ArenaUIAIDebugPanel>(
            [&area](ArenaUIAIDebugPanel& made) { made.ClonedContentParent = area.Content; });
        panel.SetActive(false);
    });
    return *object.Get<ArenaUIAIDebugPanel>();
}
