#include "hud/reminders/ArenaReminderManager.h"

#include "arena/battle/ArenaController.h"
#include "arena/commands/UnscheduledLocalCommand.h"
#include "arena/teams/ArenaTeamManager.h"
#include "encounters/ArenaConfig.h"
#include "engine/container/Container.h"
#include "hud/battle/ArenaUIHUD.h"
#include "hud/reminders/ArenaUIReminder.h"
#include "hud/reminders/Lessons.h"
#include "profile/LocalProfile.h"
#include "profile/TooltipPersistenceManager.h"
#include "schema/design_generated.h"
#include "sim/commands/CommandText.h"
#include "sim/commands/IsOneOf.h"
#include "sim/events/DialogueEvents.h"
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
constexpr int TimesToTryInNeed = 3;     // whoever never follows is left in peace then, too
constexpr float SecondsOfOwnPlans = 20; // after an order that nobody advised: advice waits then
constexpr float SecondsToHesitate = 20; // until players are told what they can do by themselves
constexpr float SecondsOfWarning = 25;  // from an opponent's call until what it announced can be seen
constexpr float SecondsToStrikeBack = 30;
constexpr float SecondsToLookRound = 8; // before the first word, for who has won a battle
constexpr int TimesToPractise = 2;
constexpr float MinutesToAttack = 0.5f; // from its call
constexpr int ManySlugs = 4;

// Whether the opponent who says this sends many slugs right after; else it only chats.
bool CallsAttack(const ArenaConfig& battle, std::string_view call)
{
    using enum Data::AITask;
    for (const ArenaPlayerConfig& player : battle.InitialPlayerConfigs) {
        const auto& script = player.ArenaPlayerBehaviourConfig.AISetup;
        if (!script)
            continue;
        for (const auto& words : script->ScriptableTasks) {
            if (words->Task() != DisplayDialogue || Data::Len(words->TaskParameters()) == 0 ||
                words->TaskParameters()->Get(0)->string_view() != call)
                continue;
            for (const auto& attack : script->ScriptableTasks) {
                const float minutes = attack->MinutesUntilStart() - words->MinutesUntilStart();
                if ((attack->Task() == SpawnNormalUnitGroup || attack->Task() == SpawnPatrolUnitGroup) &&
                    Data::Len(attack->TaskParameters()) >= ManySlugs && minutes >= 0 && minutes <= MinutesToAttack)
                    return true;
            }
        }
    }
    return false;
}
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
    const auto& battle = services.Get<const ArenaConfig>();
    services.Get<Observable<const QvSim::SimEvent*>>()
        .Subscribe([this, &battle](const QvSim::SimEvent* event) {
            if (const auto* call = event->As<QvSim::DialogueEvent>(); call && CallsAttack(battle, call->Text))
                _secondsOfWarning = SecondsOfWarning;
        })
        .AddTo(*this);
    const auto& taught = battle.Setup.PossibleTooltipIds;
    if (taught.empty())
        return;
    for (const Lesson& lesson : AllLessons())
        if (!lesson.TooltipId || (std::ranges::find(taught, lesson.TooltipId) != taught.end() &&
                                  (!_memory || _memory->ShouldShowTooltip(lesson.TooltipId))))
            _steps.push_back({&lesson});
    if (const auto* profile = services.Find<ILocalProfile>(); profile && !profile->CompletedNodeIds().empty())
        _secondsOfPeace = SecondsToLookRound;
    if (_memory)
        RecallPractice(static_cast<const QvSim::SimCommand*>(nullptr));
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

// The profile keeps what was practised beside what was learnt, under the names of the orders.
template <class... Orders>
void ArenaReminderManager::RecallPractice(const std::variant<Orders...>*)
{
    for (const QvSim::SimCommand& order : {QvSim::SimCommand(Orders())...})
        if (!_memory->ShouldShowTooltip(std::string(CommandName(order))))
            MarkAsPractised(order);
}

void ArenaReminderManager::NoteOwnOrder(const QvSim::SimCommand& order)
{
    _secondsOfOwnPlans = SecondsOfOwnPlans;
    if (++_timesPractised[CommandName(order)] != TimesToPractise)
        return;
    MarkAsPractised(order);
    if (_memory)
        _memory->SetNoShow(std::string(CommandName(order)));
}

void ArenaReminderManager::MarkAsPractised(const QvSim::SimCommand& order)
{
    for (Step& step : _steps)
        step.IsPractised |= !step.Taught->IsKnown && step.Taught->IsFollowed(order);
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
    _secondsSinceOrder = 0;
    const auto shown = std::ranges::find(_steps, _shown, &Step::Taught);
    if (shown == _steps.end() || !_shown->IsFollowed(order.Command)) {
        if (!_lastSeen || !_lastSeen->IsFollowed(order.Command)) // else it is more of the same, or took two taps
            NoteOwnOrder(order.Command);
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
    _secondsToStrikeBack -= seconds;
    Situation now{player->Player, *_world->Querier, *_hud, _sitesAtStart, _secondsOfWarning > 0};
    if (now.IsBigAttackOnItsWay())
        _secondsToStrikeBack = SecondsToStrikeBack;
    else
        now.HasBeatenAttack = _secondsToStrikeBack > 0;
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
    _secondsSinceOrder += seconds;
    const bool isInNeed = now.FoeAtHome() != nullptr;
    const bool isLeftInPeace = _secondsOfPeace > 0 && (!isInNeed || _timesUnheard >= TimesToTryInNeed);
    std::pair<Step*, Reminder> due{};
    for (Step& step : _steps) {
        const std::optional<Reminder> reminder = step.Taught->Find(now);
        step.SecondsDue = reminder ? step.SecondsDue + seconds : 0;
        if (reminder)
            step.Prompt = reminder->Prompt;
        const bool isAdvice = !step.Taught->TooltipId;
        const float secondsToWait = isAdvice && isInNeed ? 0
                                    : step.IsPractised   ? SecondsToHesitate - _secondsSinceOrder
                                    : isAdvice           ? _secondsOfOwnPlans
                                                         : 0;
        if (isLeftInPeace || std::max(step.SecondsOfRest, secondsToWait) > 0 ||
            (isInNeed && !step.Taught->HelpsInNeed) || step.SecondsDue <= step.Taught->SecondsToWait)
            continue;
        if (!due.first || (step.Taught == _shown && _secondsToStay > SecondsToBeSure))
            due = {&step, *reminder};
    }
    return due;
}

void ArenaReminderManager::GiveUp(Step& unheard)
{
    _secondsUnheard = 0;
    const int times = unheard.TimesUnheard + 1;
    for (Step& step : _steps)
        if (step.Prompt == unheard.Prompt) { // others say the same
            step.TimesUnheard = times;
            step.SecondsOfRest = SecondsUnheard * float(1 << std::min(times - 1, 6));
        }
    _timesUnheard = std::min(_timesUnheard + 1, LongestPeace);
    _secondsOfPeace = SecondsOfPeace * float(_timesUnheard);
}
