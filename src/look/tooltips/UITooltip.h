#pragma once
#include "engine/container/Template.h"
#include "engine/scene/Component.h"

#include <functional>
#include <string>

class Button;
class UIWindow;

// Remembers which hints the player does not want to see again. Who keeps the player's profile binds it.
struct TooltipMemory {
    std::function<bool(const std::string& id)> ShouldShow;
    std::function<void(const std::string& id)> SetNoShow;
};

// A window that explains something, until the player closes it.
class UITooltip final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    struct Config {
        std::string TooltipId;
        bool ShowOnce = false; // once closed, it does not come again
        bool DisplayDontShowAgainButton = true;
    };

    UIWindow* Window = nullptr; // set by the template, like what follows
    Button* ButtonDismiss = nullptr;
    Button* ButtonDontShowAgain = nullptr; // may be missing

    void Inject(Container& services) override;

private:
    void Close(bool forGood);

    TooltipMemory* _memory = nullptr;
    Config _config;
};

Template UITooltipTemplate(std::string title, std::string words);
