#include "hud/reminders/ArenaReminderManager.h"

#include "arena/battle/ArenaController.h"
#include "arena/commands/IArenaSimClient.h"
#include "arena/commands/UnscheduledLocalCommand.h"
#include "arena/teams/ArenaTeamManager.h"
#include "encounters/ArenaConfig.h"
#include "engine/container/Container.h"
#include "engine/scene/Scene.h"
#include "hud/battle/ArenaUIHUD.h"
#include "hud/plates/FieldRoom.h"
#include "hud/reminders/ArenaUIReminder.h"
#include "hud/reminders/Lessons.h"
#include "profile/LocalProfile.h"
#include "profile/TooltipPersistenceManager.h"
#include "sim/commands/IsOneOf.h"
#include "sim/events/DialogueEvents.h"
#include "sim/world/SimWorld.h"
#include "stage/camera/ArenaCameraViewController.h"

#include <algorithm>

namespace
{
constexpr float SecondsBetweenLooks = 0.5f;
constexpr float SecondsToMarch = 12; // after an order that sends slugs: all others have done what they say
constexpr float SecondsToTrain = 2;  // after a press: more follow
constexpr float SecondsToBeSure = 1; // that something no longer helps: nothing flashes up
constexpr float SecondsToRead = 3;   // whatever happens meanwhile, unless the player gives an order
constexpr float SecondsToObey = 8;   // once other words have come
constexpr float SecondsToFindRoom = 1;
constexpr float SecondsToTryAgain = 4;
constexpr float SecondsToLeadHome = 5;
constexpr float SecondsUnheard = 20; // until what nobody followed is said again, longer each time
} // namespace

void ArenaReminderManager::Inject(Container& services)
{
    _battle = &services.Get<ArenaController>();
    _world = &services.Get<QvSim::SimWorld>();
    _hud = &services.Get<ArenaUIHUD>();
    _room = &services.Get<FieldRoom>();
    _orders = &services.Get<IArenaSimClient>(); // hears of each before this does
    _camera = &services.Get<ArenaCameraViewController>();
    _teams = &services.Get<ArenaTeamManager>();
    _memory = services.Find<TooltipPersistenceManager>();
    services.Get<Observable<UnscheduledLocalCommand>>()
        .Subscribe([this](const UnscheduledLocalCommand& order) { NoteOrder(order); })
        .AddTo(*this);
    const auto& battle = services.Get<const ArenaConfig>();
    services.Get<Observable<const QvSim::SimEvent*>>()
        .Subscribe([this, &battle](const QvSim::SimEvent* event) {
            if (const auto* call = event->As<QvSim::DialogueEvent>())
                _attacks.Hear(*call, battle);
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
        _manners.LetLookRound();
    if (_memory)
        _practice.Recall(*_memory);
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
    _manners.NoteOrder();
    const bool trains = IsOneOf<QvSim::SimCommand_QueueUnitToTrain>(order.Command);
    bool isFromThere = !WasTold(order.Command);
    for (Step& step : _steps)
        if (step.Taught->IsFollowed(order.Command)) {
            isFromThere |= std::exchange(step.IsOutOfView, false);
            if (!trains)
                step.LastOrder = _orders->OrdersGiven();
        }
    if (isFromThere)
        _wayHome.NoteOwnPlan();
    const auto shown = std::ranges::find(_steps, _shown, &Step::Taught);
    if (shown == _steps.end() || !_shown->IsFollowed(order.Command)) {
        for (Step& step : _steps)
            if (trains && step.Taught->IsFollowed(order.Command)) // whoever trains needs no word about it
                step.SecondsOfRest = std::max(step.SecondsOfRest, SecondsToTrain);
        if (WasTold(order.Command))
            return _manners.NoteFollowed(); // a few times, with a second tap, or while other words came
        _manners.NoteOwnPlan();
        _practice.Note(order.Command);
        return;
    }
    View->Hide();
    _manners.NoteFollowed();
    const Lesson& followed = *std::exchange(_shown, nullptr);
    const bool sends = IsOneOf<QvSim::SimCommand_SpawnUnitGroup>(order.Command);
    shown->SecondsOfRest = sends ? SecondsToMarch : trains ? SecondsToTrain : 0;
    shown->TimesUnheard = 0;
    if (followed.TooltipId && !followed.IsKnown && ++shown->TimesFollowed >= followed.TimesToFollow)
        Retire(followed);
}

void ArenaReminderManager::NoteSeen(const Lesson& lesson, float seconds)
{
    for (Seen& one : _seen)
        one.SecondsOfOthers += seconds;
    std::erase_if(_seen,
                  [&lesson](const Seen& one) { return one.Taught == &lesson || one.SecondsOfOthers > SecondsToObey; });
    _seen.push_back({&lesson});
}

bool ArenaReminderManager::WasTold(const QvSim::SimCommand& order) const
{
    return std::ranges::any_of(_seen, [&order](const Seen& one) { return one.Taught->IsFollowed(order); });
}

void ArenaReminderManager::LookAgain(float seconds)
{
    if (_wayHome.Pass(seconds, *_camera))
        WelcomeHome();
    const ArenaPlayer* player = _teams->LocalPlayer.Value();
    if (!player || _steps.empty())
        return;
    Situation now{player->Player, *_world->Querier, *_hud, _sitesAtStart};
    _attacks.Tell(now, seconds);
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
        return View->Leave();
    if (!View->MakesRoom())
        NoteSeen(*_shown, seconds);
    _secondsToStay = std::max(_secondsToStay, isSame ? SecondsToBeSure : SecondsToRead);
    View->Show(reminder);
    if (!View->MakesRoom() && _manners.SpeakInVain(seconds))
        LetRest(*due);
    _secondsWithoutRoom = View->HasNoRoom() ? _secondsWithoutRoom + seconds : 0;
    if (_secondsWithoutRoom > SecondsToFindRoom) { // something else may be said elsewhere
        due->SecondsOfRest = SecondsToTryAgain;
        _secondsWithoutRoom = _secondsToStay = 0;
        if (!View->IsInView() && _camera->IsAway())
            LeadHome(*due);
    }
}

void ArenaReminderManager::LeadHome(Step& outOfView)
{
    outOfView.IsOutOfView = true;
    const auto place = View->Target();
    if (!_wayHome.MaySay() || (place && _hud->OpenCards().Contains(*place))) // they would hide it at home, too
        return;
    View->Show({.Prompt = "see_everything", .Place = _room->FreeGround(GetScene().GetHooks())});
    _secondsToStay = SecondsToLeadHome;
    _wayHome.NoteTold();
}

// What was out of view is said at once.
void ArenaReminderManager::WelcomeHome()
{
    for (Step& step : _steps)
        if (std::exchange(step.IsOutOfView, false)) {
            step.SecondsOfRest = _secondsToStay = 0;
            View->Hide();
            _manners.NoteFollowed();
        }
}

void ArenaReminderManager::RetireWhatIsKnown(const Situation& now)
{
    for (std::size_t i = _steps.size(); i-- > 0;)
        if (const Lesson& lesson = *_steps[i].Taught; lesson.IsKnown && lesson.IsKnown(now))
            Retire(lesson);
}

std::pair<ArenaReminderManager::Step*, Reminder> ArenaReminderManager::FindDue(const Situation& now, float seconds)
{
    _manners.Pass(seconds);
    const bool isInNeed = now.FoeAtHome() != nullptr;
    // What saves the nexus, but nobody follows, is said again before anything else.
    const auto saves = [isInNeed](const Step& step) {
        const bool takesEffect = step.SecondsOfRest > 0 && step.TimesUnheard == 0;
        return isInNeed && step.Taught->InNeed == InNeed::Saves && !takesEffect;
    };
    std::pair<Step*, Reminder> due{}, unheard{};
    for (Step& step : _steps) {
        const Lesson& lesson = *step.Taught;
        const std::optional<Reminder> reminder = lesson.Find(now);
        step.SecondsOfRest -= seconds;
        step.SecondsDue = reminder ? step.SecondsDue + seconds : 0;
        if (reminder)
            step.Prompt = reminder->Prompt;
        if (step.SecondsDue <= lesson.SecondsToWait || IsUnderWay(step) || (unheard.first && !saves(step)) ||
            (isInNeed && lesson.InNeed == InNeed::Waits) ||
            !_manners.MaySay(!lesson.TooltipId, _practice.Covers(lesson), isInNeed))
            continue;
        if (_manners.IsQuiet(isInNeed) || step.SecondsOfRest > 0) {
            if (saves(step) && !unheard.first)
                unheard = {&step, *reminder};
            continue;
        }
        // Other words for the same order wait until nobody has followed these.
        const bool isAnother = due.first && (due.first->Taught->IsFollowed != lesson.IsFollowed ||
                                             due.second.Card != reminder->Card || due.second.Place != reminder->Place);
        if (!due.first || (&lesson == _shown && (!isAnother || _secondsToStay > SecondsToBeSure)))
            due = {&step, *reminder};
    }
    return due.first ? due : unheard;
}

bool ArenaReminderManager::IsUnderWay(const Step& step) const
{
    if (step.LastOrder == 0)
        return false;
    const auto frame = _orders->FrameOfOrder(step.LastOrder); // 0 if the host has refused it
    return !frame || _orders->CurrentFrame().Value() < *frame;
}

void ArenaReminderManager::LetRest(const Step& unheard)
{
    const int times = _manners.HasBegun() ? unheard.TimesUnheard + 1 : 1;
    const std::string prompt = unheard.Prompt;
    for (Step& step : _steps)
        if (step.Prompt == prompt) { // others say the same
            step.TimesUnheard = times;
            step.SecondsOfRest = SecondsUnheard * float(1 << std::min(times - 1, 6));
        }
}
