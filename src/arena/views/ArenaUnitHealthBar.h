#pragma once
#include "engine/draw/WorldRenderer.h"
#include "engine/text/TextLayout.h"
#include "look/teams/TeamColor.h"

class Fonts;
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

// Floats above a unit or building: a star for each rank, and its health in its owner's colour when some is missing,
// with its level where there is room.
class ArenaUnitHealthBar final : public WorldRenderer
{
public:
    struct Config {
        const QvSim::Destructible* Body = nullptr;
        const TeamColor* Colors = nullptr;
        int Level = 0; // 0 shows none
        int Rank = 0;
        bool AlwaysVisible = false;
    };
    ArenaUnitHealthBar() { Layer = WorldLayer::Above; }

    // Set by the template.
    float Width = 0.9f; // in the world
    float Height = 0.13f;
    int NotchPoints = 5;

    void Inject(Container& services) override;
    void Configure(const Config& config);
    void Refresh(); // after each change of the health
    void SetRank(int rank);
    void HideOnDeath() { SetEnabled(false); }
    bool ShowsHealth() const { return _showsHealth; }

    void Advance(float seconds) override;
    bool Draw(DrawList& list, const CameraView& view) override;

private:
    void DrawHealth(DrawList& list, const Rectangle& bar, float edge);

    Fonts* _fonts = nullptr;
    PicturePtr _rankPicture;
    Config _config;
    bool _showsHealth = false;
    int _health = 0;
    int _maxHealth = 0;
    float _fadingHealth = 0; // what was lost stays white for a moment
    TextLayout _level;
};
