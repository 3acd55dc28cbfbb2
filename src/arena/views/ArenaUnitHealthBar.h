#pragma once
#include "engine/draw/WorldRenderer.h"
#include "engine/text/TextLayout.h"
#include "look/teams/TeamColor.h"

class Fonts;
class Nearness;
namespace QvSim
{
class Destructible;
}

// A bar of notches, each worth the same health; the last one may be narrower.
struct HealthNotches {
    HealthNotches(int maxHealth, int pointsPerNotch);

    int MaxHealth;
    int Points; // of a full notch
    int Count;

    float FillOf(int notch, float health) const; // 0 to 1
    float ShareOf(int notch) const;              // of the whole bar's width
};

enum class ItemRarity { Common, Rare, Legendary };

// Floats above a unit or building: a star for each rank, its health in its owner's colour when some is missing, and,
// from near, its level.
class ArenaUnitHealthBar final : public WorldRenderer
{
public:
    struct Config {
        const QvSim::Destructible* Body = nullptr;
        const TeamColor* Colors = nullptr;
        int Level = 0; // 0 shows none
        int Rank = 0;
        ItemRarity Rarity = ItemRarity::Common; // rims the level
        bool AlwaysVisible = false;
    };
    ArenaUnitHealthBar() { Layer = WorldLayer::Above; }

    // Set by the template.
    float Width = 0.9f; // in the world
    float Height = 0.13f;
    int NotchPoints = 5;
    bool IsQuiet = false; // of one in a crowd: from afar it shows only when its unit is nearly beaten, and nothing else
    bool HasNoBar = false; // something else shows the health

    void Inject(Container& services) override;
    void Configure(const Config& config);
    void Refresh(); // after each change of the health
    void SetRank(int rank);
    void NoteFight() { _lastFight = _time; } // its unit struck or was struck: a quiet bar says no more than it must
    void HideOnDeath() { SetEnabled(false); }

    struct Parts {
        bool Health = false;
        bool Level = false;
        bool Rank = false;
    };
    Parts Shown() const; // now

    void Advance(float seconds) override;
    bool Draw(DrawList& list, const CameraView& view) override;

private:
    void DrawHealth(DrawList& list, const Rectangle& bar, float edge) const;
    void DrawLevel(DrawList& list, const Rectangle& bar, float edge) const;
    bool IsBlinking() const;

    Fonts* _fonts = nullptr;
    const Nearness* _nearness = nullptr;
    PicturePtr _rankPicture;
    Config _config;
    bool _isHurt = false; // or shown as if it were
    int _health = 0;
    int _maxHealth = 0;
    float _fadingHealth = 0; // what was lost stays white for a moment
    float _time = 0;         // in seconds
    float _lastFight = -100; // at that time
    TextLayout _level;
};
