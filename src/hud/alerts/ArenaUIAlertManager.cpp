#include "hud/alerts/ArenaUIAlertManager.h"

#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScreenPoint.h"
#include "engine/ui/Text.h"
#include "engine/ui/UIRect.h"
#include "look/parts/HudParts.h"
#include "stage/camera/ArenaCameraViewController.h"

#include <algorithm>

namespace
{
constexpr float AlertSeconds = 4;
constexpr float PanSpeed = 20;
constexpr Vector2 AlertSize{352, HudLook::Thumb};

struct Kind {
    float Cooldown;
    const char* Plate;
    const char* Text;
    const char* Sound;
};
constexpr Kind Kinds[] = {
    // by ArenaAlertType
    {10, "button_yellow", "Units in combat!", "notice"},   {8, "button_red", "Base under attack!", "alert"},
    {6, "button_red", "Nexus under attack!", "nexus_hit"}, {8, "button", "Attacking enemy Nexus!", "notice"},
    {6, "button_red", "Gorvald under attack!", "alert"},
};
} // namespace

void ArenaUIAlertManager::Inject(Container& services)
{
    _camWorld = &services.Get<Camera>();
    _camController = &services.Get<ArenaCameraViewController>();
    _clock = &services.Get<Clock>();
}

bool ArenaUIAlertManager::IsSeen(const Vector3& place) const
{
    const auto seen = _camWorld->WorldToScreen(place);
    return seen && IsSeenAt(Rect(), *seen);
}

void ArenaUIAlertManager::TryRaiseAlert(ArenaAlertType type, const Vector3& place)
{
    const auto index = static_cast<std::size_t>(type);
    if (_remainingCooldown[index] > 0)
        return;
    const Kind& kind = Kinds[index];
    _remainingCooldown[index] = kind.Cooldown;
    Button& button = AddWordButton(Object(), "Alert", kind.Plate, kind.Text, "Pictures/hud/attacked",
                                   [this, place] { _camController->PanToWithSpeed(place, PanSpeed); });
    button.Rect().SetAnchor(Anchor::Center).SetSizeDelta(AlertSize);
    button.Object().GetBelow<Text>(true)->Style.Size = 20;
    if (!IsSeen(place))
        PlaySound(Object(), kind.Sound);
    _activeAlerts.push_back({&button.Object(), place, AlertSeconds});
    PositionAll();
}

void ArenaUIAlertManager::Update()
{
    const float passed = _clock->FrameTime();
    for (float& cooldown : _remainingCooldown)
        cooldown -= passed;
    for (std::size_t i = _activeAlerts.size(); i-- > 0;) {
        _activeAlerts[i].SecondsRemaining -= passed;
        if (_activeAlerts[i].SecondsRemaining > 0)
            continue;
        _activeAlerts[i].Button->Destroy();
        _activeAlerts.erase(_activeAlerts.begin() + static_cast<std::ptrdiff_t>(i));
    }
    PositionAll();
}

void ArenaUIAlertManager::PositionAll() const
{
    const Rectangle zone = Rect().Area();
    const Vector2 half = AlertSize / 2;
    std::vector<Rectangle> taken;
    for (const Alert& alert : _activeAlerts) {
        alert.Button->SetActive(!IsSeen(alert.Place));
        if (!alert.Button->IsSwitchedOn())
            continue;
        const auto seen = _camWorld->WorldToScreen(alert.Place);
        const Vector2 point = seen ? ScreenToLocal(Rect(), *seen).value_or(Vector2()) : Vector2();
        Vector2 middle{std::clamp(point.X, zone.X + half.X, zone.Right() - half.X),
                       std::clamp(point.Y, zone.Y + half.Y, zone.Top() - half.Y)};
        const float aside = middle.Y > zone.Center().Y ? -AlertSize.Y : AlertSize.Y;
        while (std::ranges::any_of(
            taken, [&](const Rectangle& other) { return other.Overlaps(Rectangle::Around(middle, AlertSize)); }))
            middle.Y += aside;
        taken.push_back(Rectangle::Around(middle, AlertSize));
        alert.Button->SetLocalPosition({middle.X, middle.Y, 0});
    }
}
