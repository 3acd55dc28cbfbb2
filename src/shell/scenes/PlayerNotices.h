#pragma once
#include "engine/scene/Component.h"

#include <deque>
#include <string>

// Tells the player what went wrong beside the game itself, one message after another, as soon as a scene can show it.
class PlayerNotices final : public Component
{
public:
    void Tell(std::string words) { _waiting.push_back(std::move(words)); }

    void Inject(Container& services) override { _services = &services; }
    void Update() override;

private:
    Container* _services = nullptr;
    std::deque<std::string> _waiting;
};
