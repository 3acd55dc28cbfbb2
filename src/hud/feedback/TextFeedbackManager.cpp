#include "hud/feedback/TextFeedbackManager.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "engine/container/Container.h"
#include "engine/draw/TextRenderer.h"
#include "hud/feedback/SimpleTextFeedback.h"
#include "hud/plates/FieldRoom.h"
#include "sim/components/SlugAbility.h"
#include "sim/kinds/SlugAbilityDI.h"
#include "stage/camera/CameraDirectionService.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr float DamageSeconds = 1.5f;
constexpr float ResourceSeconds = 1;
constexpr float PowerNameSeconds = 3;
constexpr double AbilityRestSeconds = 6; // in a crowd, the same name would come all the time

constexpr const char* White = "#ffffff";
constexpr const char* Enemys = "#ff8f80"; // of what his powers do

constexpr float TextRoom = 1.7f; // around a number
constexpr Vector3 TopOfText{0, 0.5f, 0};
constexpr float HalfOfText = 0.9f;    // its width
constexpr float HalfOfLetter = 0.18f; // of a power's name
constexpr float NameLine = 0.8f;
constexpr float NameLines[] = {0.5f, 1.5f, -0.5f, 2.5f, -1.5f}; // above where it belongs
constexpr float StepDown = 0.8f;
constexpr int MostStepsDown = 4;

Vector3 Above(const Vector3& place, float height)
{
    return place + Vector3{0, 0.75f * height, 0.25f * height};
}

// In units of the world, as the slanted camera shows it.
Vector2 AsSeen(const Vector3& place)
{
    const Vector3 right = CameraDirectionService::TransformOffsetToCameraDirectionxZ({1, 0, 0});
    return {Dot(place, right), 0.8f * place.Y - 0.6f * Dot(place, CameraDirectionService::DirectionTowardCameraXZ)};
}

// The kind that makes up more than half of the damage gives its picture.
std::string MainDamageIcon(const QvSim::Damage& damage)
{
    const int half = damage.TotalDamage() / 2;
    const char* kind = damage.Physical > half   ? "physical"
                       : damage.Fire > half     ? "fire"
                       : damage.Cold > half     ? "cold"
                       : damage.Electric > half ? "electric"
                                                : nullptr;
    if (!kind)
        Log::Detail("Unknown main damage. total dmg: {0}", damage.TotalDamage());
    return kind ? Format("<sprite name=\"Pictures/hud/damage_{0}\">", kind) : "";
}

std::string DamageWords(const QvSim::Damage& damage, const char* color = White)
{
    if (damage.IsHealing())
        return Format("<color=#8df2b0>+{0}</color><sprite name=\"Pictures/hud/damage_healing\">", damage.Healing);
    return Format("<color={0}>-{1}</color>{2}", color, damage.TotalDamage(), MainDamageIcon(damage));
}

// "whisker_spit" is read as "Whisker spit".
std::string Readable(std::string id)
{
    std::ranges::replace(id, '_', ' ');
    if (!id.empty() && id[0] >= 'a' && id[0] <= 'z')
        id[0] = static_cast<char>(id[0] - 'a' + 'A');
    return id;
}
} // namespace

void TextFeedbackManager::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
    _room = services.Find<FieldRoom>();
    for (int i = 0; i < PoolSize; ++i) {
        auto* text = services.Instantiate<SimpleTextFeedback>(SimpleTextFeedbackTemplate(), &Object());
        text->OnExpired.Subscribe([this](SimpleTextFeedback& expired) {
            expired.Object().SetActive(false);
            std::erase(_loanedTexts, &expired);
            _availableTexts.push_back(&expired);
        });
        _availableTexts.push_back(text);
    }
}

bool TextFeedbackManager::IsInSight(const Vector3& place, float halfWidth) const
{
    const Vector3 aside = CameraDirectionService::TransformOffsetToCameraDirectionxZ({halfWidth, 0, 0});
    return !_room || (_room->IsSeen(place + TopOfText - aside) && _room->IsSeen(place + TopOfText + aside));
}

Vector3 TextFeedbackManager::InSight(const Vector3& origin) const
{
    for (int steps = 0; steps <= MostStepsDown; ++steps)
        if (const Vector3 place = origin - Vector3{0, StepDown * float(steps), 0}; IsInSight(place, HalfOfText))
            return place;
    return origin;
}

bool TextFeedbackManager::IsBelowName(const Vector3& place, float halfWidth) const
{
    return std::ranges::any_of(_loanedTexts, [&](const SimpleTextFeedback* other) {
        const Vector2 way = AsSeen(other->Object().Position()) - AsSeen(place);
        return other->HalfOfName > 0 && std::abs(way.X) < halfWidth + other->HalfOfName &&
               std::abs(way.Y) < 0.7f * NameLine;
    });
}

SimpleTextFeedback* TextFeedbackManager::Lend(const Vector3& origin)
{
    if (_availableTexts.empty())
        return nullptr;
    SimpleTextFeedback* text = _availableTexts.back();
    _availableTexts.pop_back();
    _loanedTexts.push_back(text);
    text->Origin = InSight(origin);
    text->Damage = {};
    text->Area = 0;
    text->HalfOfName = 0;
    return text;
}

SimpleTextFeedback* TextFeedbackManager::FindDamageAt(const Vector3& origin, bool isHealing) const
{
    for (SimpleTextFeedback* text : _loanedTexts)
        if (!text->Damage.IsZero() && text->Area == 0 && text->Damage.IsHealing() == isHealing &&
            Distance(text->Origin, origin) < TextRoom)
            return text;
    return nullptr;
}

void TextFeedbackManager::ShowDamage(const Vector3& place, float height, const QvSim::Damage& damage)
{
    const Vector3 origin = Above(place, height);
    if (SimpleTextFeedback* text = FindDamageAt(origin, damage.IsHealing())) {
        text->Damage = text->Damage + damage;
        text->Words->Set(DamageWords(text->Damage)); // for no longer, or a long fight would add up to nonsense
    } else if (SimpleTextFeedback* fresh = Lend(origin)) {
        fresh->Damage = damage;
        fresh->Show(DamageWords(damage), DamageSeconds);
    }
}

void TextFeedbackManager::ShowPower(std::uint64_t area, const Vector3& place, const QvSim::Damage& damage, bool hitsUs)
{
    const auto known = std::ranges::find(_loanedTexts, area, &SimpleTextFeedback::Area);
    SimpleTextFeedback* text = known == _loanedTexts.end() ? Lend(place) : *known;
    if (!text)
        return;
    text->Area = area;
    text->Damage = text->Damage + damage;
    text->Show(Format("<size=155%>{0}</size>", DamageWords(text->Damage, hitsUs ? Enemys : White)), DamageSeconds);
}

void TextFeedbackManager::ShowEnemysPowerName(const Vector3& place, const std::string& name)
{
    const float half = HalfOfLetter * float(name.size());
    Vector3 origin = place;
    for (const float line : NameLines)
        if (const Vector3 free = place + Vector3{0, NameLine * line, 0};
            IsInSight(free, half) && !IsBelowName(free, half)) {
            origin = free;
            break;
        }
    if (SimpleTextFeedback* text = Lend(origin)) {
        text->HalfOfName = half;
        text->Show(Format("<size=130%><color={0}>{1}</color></size>", Enemys, name), PowerNameSeconds);
    }
}

void TextFeedbackManager::ShowResource(const Vector3& place, float height, int amount)
{
    if (SimpleTextFeedback* text = Lend(Above(place, height)))
        text->Show(Format("<color=#ffd34e>+{0}</color><sprite name=\"Pictures/hud/energy\">", amount), ResourceSeconds);
}

void TextFeedbackManager::ShowAbility(const Vector3& place, float height, const QvSim::SlugAbility& ability)
{
    double& silentUntil = _silentAbilities[ability.AbilityDI->ResId];
    if (_clock->Time() < silentUntil)
        return;
    silentUntil = _clock->Time() + AbilityRestSeconds;
    if (SimpleTextFeedback* text = Lend(Above(place, height)))
        text->Show(Format("<size=70%><color=#d9c4ff>{0}</color></size>", Readable(ability.AbilityDI->ResId)),
                   DamageSeconds);
}
