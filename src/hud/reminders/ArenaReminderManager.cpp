#include "hud/reminders/ArenaReminderManager.h"

#include "arena/battle/ArenaController.h"
#include "arena/commands/UnscheduledLocalCommand.h"
#include "arena/teams/ArenaTeamManager.h"
#include "encounters/ArenaConfig.h"
#include "engine/container/Container.h"
#include "hud/battle/ArenaUIHUD.h"
#include "hud/reminders/ArenaUIReminder.h"
#include "hud/reminders/Lessons.h"
#include "profile/TooltipPersistenceManager.h"
#include "sim/world/SimWorld.h"

#include <algorithm>

namespace
{
constexpr float SecondsBetweenLooks = 0.5f;
constexpr float PatientSeconds = 14; // then something else may be said, if there is anything
constexpr float UnheardSeconds = 40;
constexpr float SecondsToTakeEffect = 12; // of an order that followed it
} // namespace

void ArenaReminderManager::Inject(Container& services)
{
    _services = &services;
    _teams = &services.Get<ArenaTeamManager>();
    _memory = services.Find<TooltipPersistenceManager>();
    const auto& taught = services.Get<const ArenaConfig>().Setup.PossibleTooltipIds;
    if (taught.empty())
        return;
    for (const Lesson& lesson : AllLessons())
        if (!lesson.TooltipId || (std::ranges::find(taught, lesson.TooltipId) != taught.end() &&
                                  (!_memory || _memory->ShouldShowTooltip(lesson.TooltipId))))
            _steps.push_back({&lesson});
}

void ArenaReminderManager::Awake()
{
    _services->Get<ArenaController>()
        .UpdateAppearance()
        .Subscribe([this](const ArenaDeltaTime& step) {
            const float seconds = step.DeltaTimeSeconds.ToFloat();
            _secondsToNextLook -= seconds;
            if (_secondsToNextLook > 0)
                return;
            _secondsToNextLook = SecondsBetweenLooks;
            LookAgain(SecondsBetweenLooks);
        })
        .AddTo(*this);
    _services->Get<Observable<UnscheduledLocalCommand>>()
        .Subscribe([this](const UnscheduledLocalCommand& order) { NoteOrder(order); })
        .AddTo(*this);
}

void ArenaReminderManager::Retire(const Lesson& known)
{
    if (known.TooltipId && _memory)
        _memory->SetNoShow(known.TooltipId);
    std::erase_if(_steps, [&known](const Step& step) { return step.Taught == &known; });
}

void ArenaReminderManager::NoteOrder(const UnscheduledLocalCommand& order)
{
    const auto shown = std::ranges::find(_steps, _shown, &Step::Taught);
    if (shown == _steps.end() || !_teams->IsLocalPlayer(order.Player) || !_shown->IsFollowed(order.Command))
        return;
    View->Hide();
    const Lesson& followed = *std::exchange(_shown, nullptr);
    shown->SecondsShown = 0;
    shown->SecondsOfRest = SecondsToTakeEffect;
    if (followed.TooltipId && !followed.IsKnown && ++shown->TimesFollowed >= followed.TimesToFollow)
        Retire(followed);
}

void ArenaReminderManager::LookAgain(float seconds)
{
    const ArenaPlayer* player = _teams->LocalPlayer.Value();
    if (!player || _steps.empty())
        return;
    const QvSim::GameQuerier& battle = *_services->Get<QvSim::SimWorld>().Querier;
    if (_sitesAtStart < 0)
        _sitesAtStart = CountSites(battle, player->Player.CurrentTeam->TeamNumber);
    const Situation now{player->Player, battle, _services->Get<ArenaUIHUD>(), _sitesAtStart};

    for (std::size_t i = _steps.size(); i-- > 0;)
        if (const Lesson& lesson = *_steps[i].Taught; lesson.IsKnown && lesson.IsKnown(now))
            Retire(lesson);

    for (Step& step : _steps) {
        step.SecondsOfRest -= seconds;
        step.SecondsUnheard -= seconds;
    }
    Step* due = nullptr;
    std::optional<Reminder> reminder;
    for (const bool alsoUnheard : {false, true}) // rather once more than nothing
        for (Step& step : _steps)
            if (!due && step.SecondsOfRest <= 0 && (alsoUnheard || step.SecondsUnheard <= 0)) {
                reminder = step.Taught->Find(now);
                step.SecondsDue = reminder ? step.SecondsDue + seconds : 0;
                if (reminder && step.SecondsDue > step.Taught->SecondsToWait)
                    due = &step;
            }
    _shown = due ? due->Taught : nullptr;
    if (!due)
        return View->Hide();
    View->Show(*reminder);
    due->SecondsShown += seconds;
    if (due->SecondsShown < PatientSeconds)
        return;
    due->SecondsShown = 0;
    due->SecondsUnheard = UnheardSeconds;
}
