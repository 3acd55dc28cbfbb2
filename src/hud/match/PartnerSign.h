#pragma once
#include "engine/scene/Component.h"

class ArenaPlayer;
class Container;
class Text;
class UIOpponentInfoPanel;

// In a match: who fights on this player's side, in which colour, and whether he is still there.
class PartnerSign final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    SceneObject* Plate = nullptr; // set by the template, like what follows
    UIOpponentInfoPanel* Partner = nullptr;
    Text* News = nullptr;

    void Inject(Container& services) override;
    void Update() override; // also while no frame comes

private:
    void Refresh();
    void Introduce(const ArenaPlayer& partner);
    void Tell(bool isThere);

    Container* _services = nullptr;
    const ArenaPlayer* _partner = nullptr;
    bool _isThere = true;
    double _newsEnds = 0;
    double _lastFrame = 0;
};

PartnerSign& AddPartnerSign(SceneObject& hud);
