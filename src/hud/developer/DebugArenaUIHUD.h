#pragma once
#include "engine/scene/Component.h"

#include <functional>
#include <string>

class Button;

// For developers: a column of buttons in the battle's interface. The first one shows what the computer opponents think.
class DebugArenaUIHUD final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    Button& AddDebugButton(const std::string& label, std::function<void()> callback);
};

DebugArenaUIHUD& AddDebugArenaUIHUD(SceneObject& hud);
