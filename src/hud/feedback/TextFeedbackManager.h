#pragma once
#include "arena/battle/ITextFeedback.h"
#include "engine/scene/Component.h"

#include <map>
#include <string>
#include <vector>

class Clock;
class FieldRoom;
class SimpleTextFeedback;

// Lends texts for what happens on the field. All are made when the battle's scene starts, so that a burst of damage
// costs nothing; when all are out, what follows shows none. Damage where a text is up already is added to that one, so
// that numbers never cover each other.
class TextFeedbackManager final : public Component, public ITextFeedback
{
public:
    static constexpr int PoolSize = 32; // more at once is noise

    void ShowDamage(const Vector3& place, float height, const QvSim::Damage& damage) override;
    void ShowPower(std::uint64_t area, const Vector3& place, const QvSim::Damage& damage, bool hitsUs) override;
    void ShowEnemysPowerName(const Vector3& place, const std::string& name) override;
    void ShowResource(const Vector3& place, float height, int amount) override;
    void ShowAbility(const Vector3& place, float height, const QvSim::SlugAbility& ability) override;

    void Inject(Container& services) override;

private:
    bool IsInSight(const Vector3& place, float halfWidth) const;
    Vector3 InSight(const Vector3& origin) const; // lower, where cards or the clock lie over it
    bool IsBelowName(const Vector3& place, float halfWidth) const;
    SimpleTextFeedback* Lend(const Vector3& origin); // or none
    SimpleTextFeedback* FindDamageAt(const Vector3& origin, bool isHealing) const;

    std::vector<SimpleTextFeedback*> _availableTexts; // the one that came back last goes out first
    std::vector<SimpleTextFeedback*> _loanedTexts;
    std::map<std::string, double> _silentAbilities; // until when each name has been shown often enough
    const Clock* _clock = nullptr;
    const FieldRoom* _room = nullptr;
};
