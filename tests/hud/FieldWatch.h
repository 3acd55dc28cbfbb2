#pragma once
#include "base/Text.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/ScreenPoint.h"
#include "engine/ui/Text.h"
#include "hud/battle/ArenaUIHUD.h"
#include "hud/reminders/Lessons.h"
#include "look/parts/KindName.h"
#include "shell/TestGame.h"

#include <map>

// Watches what lies over the field of a battle, frame by frame, as somebody would who plays it.
struct FieldWatch {
    explicit FieldWatch(TestGame& game) : _game(game), _hud(*game.Player.Find("HUD").GetBelow<ArenaUIHUD>(true))
    {
        _orders = game.Get<Observable<UnscheduledLocalCommand>>().Subscribe(
            [this](const UnscheduledLocalCommand& order) { NoteOrder(order); });
    }
    ~FieldWatch() { _orders.Dispose(); }

    double SecondsCovered = 0; // of any card or chip
    int Jumps = 0;             // of something that was there already, under a camera that rests
    int Hints = 0;
    int ShortHints = 0; // gone in less than two seconds, though nobody had followed them

    void Look(double seconds)
    {
        _seconds += seconds;
        const float unit = _hud.Object().GetAbove<ScreenCanvas>()->ScaleFactor();
        const Vector2 ground = _game.SeenAt({10, 10});
        const bool isStill = Distance(std::exchange(_ground, ground), ground) < 0.5f;
        std::map<const SceneObject*, Place> places;
        for (const SceneObject* plate : Plates()) {
            const Rectangle area = PixelArea(*plate->Rect());
            const auto before = _places.find(plate);
            Place place = before == _places.end() ? Place{_seconds, area} : before->second;
            if (!isStill || _seconds - place.Since < SecondsToOpen)
                place.Area = area;
            else if (HasMoved(place.Area, area, FarAway * unit)) {
                ++Jumps;
                place = {_seconds, area};
            }
            places[plate] = place;
            for (const Rectangle& card : Cards())
                if (const Rectangle both = Intersection(area, card);
                    std::min(both.Width, both.Height) > Touching * unit) {
                    SecondsCovered += seconds;
                    break;
                }
        }
        _places = std::move(places);
        WatchHint();
    }

private:
    struct Place {
        double Since;
        Rectangle Area;
    };
    static constexpr double SecondsToOpen = 0.3;
    static constexpr float FarAway = 20, Touching = 2; // in units

    // One that only grows keeps an edge, or its middle, where it was.
    static bool HasMoved(const Rectangle& from, const Rectangle& to, float least)
    {
        if (Distance(from.Center(), to.Center()) < least)
            return false;
        const auto hasBoth = [least](float a, float b) { return std::min(std::abs(a), std::abs(b)) > least; };
        return hasBoth(to.X - from.X, to.Right() - from.Right()) || hasBoth(to.Y - from.Y, to.Top() - from.Top());
    }
    static bool IsSeen(const SceneObject& object)
    {
        float alpha = 1;
        for (const SceneObject* one = &object; one; one = one->Parent())
            if (const auto* group = one->Get<CanvasGroup>())
                alpha *= group->Alpha;
        return object.IsActive() && alpha > 0.5f;
    }
    std::vector<const SceneObject*> Plates() const
    {
        std::vector<const SceneObject*> plates;
        for (const char* path : {"Battle/Hint", "Reminder/Plate", "CombatStory/Safe/Call", "Safe/Menu"})
            if (const SceneObject* plate = _game.Player.TryFind(path); plate && IsSeen(*plate))
                plates.push_back(plate);
        for (const auto& alert : _hud.Object().Find("Alerts")->Children())
            if (IsSeen(*alert))
                plates.push_back(alert.get());
        return plates;
    }
    std::vector<Rectangle> Cards() const // whatever a menu makes of those below it
    {
        std::vector<Rectangle> cards;
        for (const char* chip : {"Energy", "Timer", "Pause"})
            cards.push_back(PixelArea(*_hud.Object().Find(chip)->Rect()));
        for (const char* row : {"Cards/Slugs", "Side/Towers", "Cards/Gorvald", "Battle/AllSlugs"})
            for (const auto& card : _game.Player.Find(row).Children())
                if (card->IsActive())
                    cards.push_back(PixelArea(*card->Rect()));
        return cards;
    }

    void WatchHint()
    {
        const SceneObject* plate = _game.Player.TryFind("Reminder/Plate");
        const std::string now = plate && IsSeen(*plate) ? _game.Player.TextOf("Reminder/Plate/Words") : "";
        if (now == _hint)
            return;
        if (!_hint.empty()) {
            ++Hints;
            ShortHints += _seconds - _hintSince < 2 && !_isFollowed;
        }
        _hint = now;
        _hintSince = _seconds;
        _isFollowed = false;
    }
    void NoteOrder(const UnscheduledLocalCommand& order)
    {
        QvSim::SimPlayer& me = _game.Get<ArenaTeamManager>().LocalPlayer.Value()->Player;
        if (order.Player != &me || _hint.empty())
            return;
        const Situation now{me, *_game.World().Querier, _hud};
        for (const Lesson& lesson : AllLessons())
            if (const auto reminder = lesson.IsFollowed(order.Command) ? lesson.Find(now) : std::nullopt)
                _isFollowed = _isFollowed || WordsOf(*reminder) == _hint;
    }
    std::string WordsOf(const Reminder& reminder) const
    {
        const auto words = _game.Get<Assets>().Get<std::string>("Tooltips/" + reminder.Prompt);
        return Format(words->substr(0, words->find('\n')), reminder.Kind ? NameOf(*reminder.Kind) : "");
    }

    TestGame& _game;
    ArenaUIHUD& _hud;
    Disposable _orders;
    double _seconds = 0;
    Vector2 _ground;
    std::map<const SceneObject*, Place> _places;
    std::string _hint;
    double _hintSince = 0;
    bool _isFollowed = false;
};
