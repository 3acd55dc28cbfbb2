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
#include "sim/events/SimEvent.h"
#include "sim/world/SimWorld.h"

#include <algorithm>

namespace
{
constexpr float SecondsBetweenLooks = 0.5f;
constexpr float PatientSeconds = 9;
constexpr float SecondsToTakeEffect = 12; // of an order that followed it
constexpr float SecondsToBeSure = 1;      // that something helps, or no longer does: nothing flashes up
constexpr float SecondsToRead = 3;        // whatever happens meanwhile, unless the player gives an order
// After what nobody followed. Each time in a row both get longer: the player knows by now.
constexpr float SecondsUnheard = 20;   // until it is said again
constexpr float SecondsOfPeace = 6;    // in which nothing else is said either
constexpr int LongestPeace = 5;        // times as long
constexpr float SecondsOfWarning = 45; // from an opponent's call until what it announced can be seen
} // namespace

void ArenaReminderManager::Inject(Container& services)
{
    _battle = &services.Get<ArenaController>();
    _world = &services.Get<QvSim::SimWorld>();
    _hud = &services.Get<ArenaUIHUD>();
    _teams = &services.Get<ArenaTeamManager>();
    _memory = services.Find<TooltipPersistenceManager>();
    services.Get<Observable<UnscheduledLocalCommand>>()
        .Subscribe([this](const UnscheduledLocalCommand& order) { NoteOrder(order); })
        .AddTo(*this);
    services.Get<Observable<const QvSim::SimEvent*>>()
        .Subscribe([this](const QvSim::SimEvent* event) {
            if (event->EventType == QvSim::SimEventType::DialogueTriggered)
                _secondsOfWarning = SecondsOfWarning;
        })
        .AddTo(*this);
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
    _battle->UpdateAppearance()
        .Subscribe([this](const ArenaDeltaTime& step) {
            const float seconds = step.DeltaTimeSeconds.ToFloat();
            _secondsToNextLook -= seconds;
            if (_secondsToNextLook > 0)
                return;
            _secondsToNextLook = SecondsBetweenLooks;
            LookAgain(SecondsBetweenLooks);
        })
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
    if (!_teams->IsLocalPlayer(order.Player))
        return;
    _secondsToStay = 0; // whoever gives orders has read it
    const auto shown = std::ranges::find(_steps, _shown, &Step::Taught);
    if (shown == _steps.end() || !_shown->IsFollowed(order.Command))
        return;
    View->Hide();
    const Lesson& followed = *std::exchange(_shown, nullptr);
    shown->SecondsShown = 0;
    shown->SecondsOfRest = SecondsToTakeEffect;
    _timesUnheard = 0;
    if (followed.TooltipId && !followed.IsKnown && ++shown->TimesFollowed >= followed.TimesToFollow)
        Retire(followed);
}

void ArenaReminderManager::LookAgain(float seconds)
{
    const ArenaPlayer* player = _teams->LocalPlayer.Value();
    if (!player || _steps.empty())
        return;
    const QvSim::GameQuerier& battle = *_world->Querier;
    if (_sitesAtStart < 0)
        _sitesAtStart = CountSites(battle, player->Player.CurrentTeam->TeamNumber);
    _secondsOfWarning -= seconds;
    const Situation now{player->Player, battle, *_hud, _sitesAtStart, _secondsOfWarning > 0};

    RetireWhatIsKnown(now);
    const auto [due, reminder] = FindDue(now, seconds);
    const bool isSame = due && View->Says(reminder);
    if (!View->MakesRoom())
        _secondsToStay -= seconds;
    if (_shown && !isSame && _secondsToStay > 0 && !View->MakesRoom())
        return;
    _shown = due ? due->Taught : nullptr;
    if (!due)
        return View->Hide();
    _secondsToStay = std::max(_secondsToStay, isSame ? SecondsToBeSure : SecondsToRead);
    View->Show(reminder);
    due->SecondsShown += seconds;
    if (due->SecondsShown >= PatientSeconds)
        GiveUp(*due);
}

void ArenaReminderManager::RetireWhatIsKnown(const Situation& now)
{
    for (std::size_t i = _steps.size(); i-- > 0;)
        if (const Lesson& lesson = *_steps[i].Taught; lesson.IsKnown && lesson.IsKnown(now))
            Retire(lesson);
}

std::pair<ArenaReminderManager::Step*, Reminder> ArenaReminderManager::FindDue(const Situation& now, float seconds)
{
    for (Step& step : _steps)
        step.SecondsOfRest -= seconds;
    _secondsOfPeace -= seconds;
    const bool isInNeed = IsUnderAttack(now);
    const auto find = [&](Step& step) -> std::optional<Reminder> {
        if (step.SecondsOfRest > 0 || (isInNeed ? !step.Taught->HelpsInNeed : _secondsOfPeace > 0))
            return {};
        const std::optional<Reminder> reminder = step.Taught->Find(now);
        step.SecondsDue = reminder ? step.SecondsDue + seconds : 0;
        return step.SecondsDue > std::max(step.Taught->SecondsToWait, SecondsToBeSure) ? reminder : std::nullopt;
    };
    const auto shown = std::ranges::find(_steps, _shown, &Step::Taught);
    if (shown != _steps.end() && _secondsToStay > SecondsToBeSure)
        if (const auto reminder = find(*shown))
            return {&*shown, *reminder};
    for (Step& step : _steps)
        if (const auto reminder = find(step))
            return {&step, *reminder};
    return {};
}

void ArenaReminderManager::GiveUp(Step& step)
{
    step.SecondsShown = 0;
    step.SecondsOfRest = SecondsUnheard * float(1 << std::min(step.TimesUnheard++, 6));
    _timesUnheard = std::min(_timesUnheard + 1, LongestPeace);
    _secondsOfPeace = SecondsOfPeace * float(_timesUnheard);
}
