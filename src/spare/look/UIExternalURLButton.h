#pragma once
#include "engine/scene/Component.h"

#include <string>

class UISimpleURLWindow;

// Beside a Button: invites the player to the place where the players of the game talk. Without an address there is
// nothing to press.
class UIExternalURLButton final : public Component
{
public:
    std::string Url; // set by the template, like the next one
    UISimpleURLWindow* Window = nullptr;

    void Inject(Container& services) override;
    void Awake() override;
};
