#pragma once
#include "engine/scene/Component.h"

#include <deque>
#include <string>

class ISceneManager;
class Scenes;

// Tells the player what went wrong beside the game itself, one message after another, as soon as a scene can show it.
class PlayerNotices final : public Component
{
public:
    void Tell(std::string words) { _waiting.push_back(std::move(words)); }

    void Inject(Container& services) override;
    void Update() override;

private:
    ISceneManager* _scenes = nullptr;
    Scenes* _openScenes = nullptr;
    std::deque<std::string> _waiting;
};
