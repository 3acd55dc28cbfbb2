#pragma once
#include "engine/scene/Component.h"
#include "reactive/Task.h"

// Starts the game: loads what all scenes share behind the title picture, then the game's scene, and goes from there to
// the first menu or battle.
class SceneApp final : public Component
{
public:
    void Inject(Container& services) override;
    void Start() override;
    void Update() override;

    Task<> Arrival() const { return _arrival.Task(); } // in the first menu or battle

private:
    Task<> StartUp();
    Task<> Load();
    void OpenPlayerFolder();

    Container* _services = nullptr;
    TaskSource<> _arrival;
};
