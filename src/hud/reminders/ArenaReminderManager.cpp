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
#include "sim/commands/IsOneOf.h"
#include "sim/events/SimEvent.h"
#include "sim/world/SimWorld.h"

#include <algorithm>

namespace
{
constexpr float SecondsBetweenLooks = 0.5f;
constexpr float PatientSeconds = 9;
constexpr float SecondsToMarch = 12; // after an order that sends slugs: all others have done what they say
constexpr float SecondsToBeSure = 1; // that something no longer helps: nothing flashes up
constexpr float SecondsToRead = 3;   // whatever happens meanwhile, unless the player gives an order
// After what nobody followed. Each time in a row both get longer: the player knows by now.
constexpr float SecondsUnheard = 20;    // until it is said again
constexpr float SecondsOfPeace = 6;     // in which nothing else is said either
constexpr int LongestPeace = 5;         // times as long
constexpr float SecondsOfOwnPlans = 20; // after an order that nobody advised: advice waits then
constexpr float SecondsOfWarning = 25;  // from an opponent's call until what it announced can be seen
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
    if (shown == _steps.end() || !_shown->IsFollowed(order.Command)) {
        if (!_lastSeen || !_lastSeen->IsFollowed(order.Command)) // else it is more of the same, or took two taps
            _secondsOfOwnPlans = SecondsOfOwnPlans;
        return;
    }
    View->Hide();
    const Lesson& followed = *std::exchange(_shown, nullptr);
    _secondsUnheard = 0;
    shown->SecondsOfRest = IsOneOf<QvSim::SimCommand_SpawnUnitGroup>(order.Command) ? SecondsToMarch : 0;
    shown->TimesUnheard = _timesUnheard = 0;
    if (followed.TooltipId && !followed.IsKnown && ++shown->TimesFollowed >= followed.TimesToFollow)
        Retire(followed);
}

void ArenaReminderManager::LookAgain(float seconds)
{
    const ArenaPlayer* player = _teams->LocalPlayer.Value();
    if (!player || _steps.empty())
        return;
    _secondsOfWarning -= seconds;
    Situation now{player->Player, *_world->Querier, *_hud, _sitesAtStart, _secondsOfWarning > 0};
    if (_sitesAtStart < 0)
        now.SitesAtStart = _sitesAtStart = now.CountSites();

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
    if (!View->MakesRoom())
        _lastSeen = _shown;
    _secondsToStay = std::max(_secondsToStay, isSame ? SecondsToBeSure : SecondsToRead);
    View->Show(reminder);
    _secondsUnheard += seconds;
    if (_secondsUnheard >= PatientSeconds)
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
    _secondsOfOwnPlans -= seconds;
    const bool isInNeed = now.FoeAtHome() != nullptr;
    std::pair<Step*, Reminder> due{};
    for (Step& step : _steps) {
        const std::optional<Reminder> reminder = step.Taught->Find(now);
        step.SecondsDue = reminder ? step.SecondsDue + seconds : 0;
        const bool isAdvice = !step.Taught->TooltipId && !isInNeed;
        if (step.SecondsOfRest > 0 || (isAdvice && _secondsOfOwnPlans > 0) ||
            (isInNeed ? !step.Taught->HelpsInNeed : _secondsOfPeace > 0) ||
            step.SecondsDue <= step.Taught->SecondsToWait)
            continue;
        if (!due.first || (step.Taught == _shown && _secondsToStay > SecondsToBeSure))
            due = {&step, *reminder};
    }
    return due;
}

void ArenaReminderManager::GiveUp(Step& step)
{
    _secondsUnheard = 0;
    step.SecondsOfRest = SecondsUnheard * float(1 << std::min(step.TimesUnheard++, 6));
    _timesUnheard = std::min(_timesUnheard + 1, LongestPeace);
    _secondsOfPeace = SecondsOfPeace * float(_timesUnheard);
}
