#pragma once
#include "data/DesignRecords.h"
#include "engine/scene/Component.h"
#include "reactive/Task.h"

#include <functional>

// The islands of the campaign side by side: the next one is the largest. Those whose time has come open first.
class IslandRow final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    std::function<void(const Data::IslandData& island)> OnVisit; // set by the template

    void Inject(Container& services) override { _services = &services; }
    void Start() override { Fill().Forget(); }

private:
    Task<> Fill();
    Task<> OpenIslandsThatAreDue();

    Container* _services = nullptr;
};

void AddIslandRow(SceneObject& place, std::function<void(const Data::IslandData& island)> onVisit); // fills it
