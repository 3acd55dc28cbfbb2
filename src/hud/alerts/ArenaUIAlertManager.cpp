#include "hud/alerts/ArenaUIAlertManager.h"

#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/Text.h"
#include "hud/plates/FieldRoom.h"
#include "look/Build.h"
#include "stage/camera/ArenaCameraViewController.h"

#include <algorithm>

namespace
{
constexpr float AlertSeconds = 4;
constexpr float SecondsToReach = 2.5f; // at least, once its fight has gone out of view
constexpr float PanSpeed = 20;
constexpr Vector2 AlertSize{384, Look::Thumb};
constexpr Vector2 BetweenAlerts{8, 8};
constexpr int StepsAside = 48; // an eighth of its size each
constexpr int RowsInwards = 3;

struct Kind {
    ::Plate Plate;
    const char* Text;
    const char* Sound;
};
constexpr Kind Kinds[] = {
    // by ArenaAlertType
    {Plate::Yellow, "Units in combat!", "notice"},    {Plate::Red, "Base under attack!", "alert"},
    {Plate::Red, "Nexus under attack!", "nexus_hit"}, {Plate::Green, "Attacking enemy Nexus!", "notice"},
    {Plate::Red, "Gorvald under attack!", "alert"},
};
} // namespace

void ArenaUIAlertManager::Inject(Container& services)
{
    _camWorld = &services.Get<Camera>();
    _camController = &services.Get<ArenaCameraViewController>();
    _clock = &services.Get<Clock>();
    _room = &services.Get<FieldRoom>();
}

void ArenaUIAlertManager::TryRaiseAlert(ArenaAlertType type, const Vector3& place)
{
    const auto index = static_cast<std::size_t>(type);
    if (_remainingCooldown[index] > 0)
        return;
    const Kind& kind = Kinds[index];
    _remainingCooldown[index] = _typeCooldowns[index];
    Button& button = AddButton(Object(), "Alert", kind.Plate, {kind.Text, "Pictures/hud/attacked"},
                               [this, place] { _camController->PanToWithSpeed(place, PanSpeed); });
    button.Rect().SetAnchor(Anchor::Center).SetSizeDelta(AlertSize);
    button.Object().GetBelow<Text>(true)->Style.Size = 20;
    if (!_room->IsSeen(place))
        PlaySound(Object(), kind.Sound);
    _activeAlerts.push_back({&button, place, AlertSeconds});
    PositionAll();
}

void ArenaUIAlertManager::SetCooldown(ArenaAlertType type, float seconds)
{
    _typeCooldowns[static_cast<std::size_t>(type)] = seconds;
}

void ArenaUIAlertManager::Update()
{
    const float passed = _clock->FrameTime();
    for (float& cooldown : _remainingCooldown)
        cooldown -= passed;
    for (std::size_t i = _activeAlerts.size(); i-- > 0;) {
        Alert& alert = _activeAlerts[i];
        alert.SecondsRemaining -= passed;
        if (alert.SecondsRemaining > 0 || alert.Button->IsHeld())
            continue;
        alert.Button->Object().Destroy();
        _activeAlerts.erase(_activeAlerts.begin() + static_cast<std::ptrdiff_t>(i));
    }
    PositionAll();
}

void ArenaUIAlertManager::PositionAll()
{
    if (_activeAlerts.empty())
        return;
    std::vector<Rectangle> taken = _room->TakenAreas();
    for (Alert& alert : _activeAlerts) {
        SceneObject& button = alert.Button->Object();
        if (!alert.Button->IsHeld()) {
            const bool isOutOfView = !_room->IsSeen(alert.Place);
            if (isOutOfView && !button.IsSwitchedOn())
                alert.SecondsRemaining = std::max(alert.SecondsRemaining, SecondsToReach);
            button.SetActive(isOutOfView);
            if (!isOutOfView)
                continue;
            const Vector2 middle = FindPlace(alert.Place, taken);
            button.SetPosition({middle.X, middle.Y, 0});
        }
        taken.push_back(Rectangle::Around(button.Position().Flat(), PixelSize()));
    }
}

Vector2 ArenaUIAlertManager::PixelSize() const
{
    return (AlertSize + BetweenAlerts) * Object().GetAbove<ScreenCanvas>()->ScaleFactor();
}

// As near to it as the zone reaches, or where there is room next to that: along the same edge, and then further
// inwards.
Vector2 ArenaUIAlertManager::FindPlace(const Vector3& target, std::span<const Rectangle> taken) const
{
    const Matrix4& toPixels = Object().ToWorld();
    const Rectangle zone = Rect().Area();
    const Vector2 size = PixelSize();
    const Vector2 lower = toPixels.Point({zone.X, zone.Y, 0}).Flat() + size / 2;
    const Vector2 upper = toPixels.Point({zone.Right(), zone.Top(), 0}).Flat() - size / 2;
    const auto clamp = [&](Vector2 place) {
        return Vector2{std::clamp(place.X, lower.X, upper.X), std::clamp(place.Y, lower.Y, upper.Y)};
    };
    const Vector2 nearest = clamp(_camWorld->WorldToScreen(target).value_or(Vector2()));
    const bool isAtSide = nearest.X == lower.X || nearest.X == upper.X;
    const Vector2 along = isAtSide ? Vector2{0, size.Y / 8} : Vector2{size.X / 8, 0};
    const Vector2 inwards = isAtSide ? Vector2{nearest.X == lower.X ? size.X : -size.X, 0}
                                     : Vector2{0, nearest.Y == lower.Y ? size.Y : -size.Y};
    for (int row = 0; row < RowsInwards; ++row)
        for (int step = 0; step <= StepsAside; ++step)
            for (const float way : {1.0f, -1.0f}) {
                const Vector2 place = clamp(nearest + inwards * float(row) + along * (way * float(step)));
                const Rectangle area = Rectangle::Around(place, size);
                if (std::ranges::none_of(taken, [&area](const Rectangle& other) { return other.Overlaps(area); }))
                    return place;
            }
    return nearest;
}
