#pragma once
#include "engine/scene/Component.h"
#include "reactive/Task.h"

// Asks for the music of this battle for as long as its scene lives.
class ArenaMusicManager final : public Component
{
public:
    void Inject(Container& services) override { _services = &services; }
    void Start() override;

private:
    Task<> Play(std::string address);

    Container* _services = nullptr;
};
