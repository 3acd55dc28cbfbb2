#pragma once
#include "engine/draw/Picture.h"
#include "engine/scene/Component.h"

#include <string>

class Image;

// A Gorvald in the colour of the player with this number in the party: 1 is the host.
PicturePtr FindPlayerFigure(const SceneObject& near, const std::string& gorvaldId, int playerNumber);

// The Gorvald of whoever holds this device.
class OwnFigure final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    Image* Portrait = nullptr; // set by the template

    void Inject(Container& services) override;
};
OwnFigure& AddOwnFigure(SceneObject& parent);
