#pragma once
#include "sim/systems/SimSystem.h"

// What happens in a frame, in the order in which it does. Systems.cpp can be read from top to bottom.
namespace QvSim
{

// Cools the players' Gorvald abilities down and trains their slugs.
struct PlayerUpdateSystem final : SimSystem {
    using SimSystem::SimSystem;
    void Update(Fixed deltaSeconds, std::int64_t frame) override;
};

// Tower slots: those that nobody works on recover.
struct StructureUpdateSystem final : SimSystem {
    using SimSystem::SimSystem;
    void Update(Fixed deltaSeconds, std::int64_t frame) override;
};

// Effect dispensers: each serves its area until its time is up.
struct EffectDispenserUpdateSystem final : SimSystem {
    using SimSystem::SimSystem;
    void Update(Fixed deltaSeconds, std::int64_t frame) override;
};

// Defense towers are built and shoot.
struct DefenseTowerUpdateSystem final : SimSystem {
    using SimSystem::SimSystem;
    void Update(Fixed deltaSeconds, std::int64_t frame) override;
};

// Groups, workers and slugs decide what they want to do. Slugs don't move yet: they gather pushes.
struct UnitUpdateSystem final : SimSystem {
    using SimSystem::SimSystem;
    void Update(Fixed deltaSeconds, std::int64_t frame) override;
};

// Here SlugSpacingSystem pushes slugs apart that overlap.

// Turns what pushed the slugs in this frame into a step of each.
struct SlugMovementSystem final : SimSystem {
    using SimSystem::SimSystem;
    void Update(Fixed deltaSeconds, std::int64_t frame) override;
};

// Projectiles fly, and deliver what they carry when they arrive.
struct ProjectileUpdateSystem final : SimSystem {
    using SimSystem::SimSystem;
    void Update(Fixed deltaSeconds, std::int64_t frame) override;
};

// Slug towers are built and train slugs.
struct SlugTowerUpdateSystem final : SimSystem {
    using SimSystem::SimSystem;
    void Update(Fixed deltaSeconds, std::int64_t frame) override;
};

// Runs what pays: geysers, extractors and nexuses, in this order.
struct ResourceUpdateSystem final : SimSystem {
    using SimSystem::SimSystem;
    void Update(Fixed deltaSeconds, std::int64_t frame) override;
};

// Gorvalds, and those who wait for their return.
struct GorvaldUpdateSystem final : SimSystem {
    using SimSystem::SimSystem;
    void Update(Fixed deltaSeconds, std::int64_t frame) override;
};

// Lets every computer opponent think. It runs last: they see all that the frame has brought.
struct AIUpdateSystem final : SimSystem {
    using SimSystem::SimSystem;
    void Update(Fixed deltaSeconds, std::int64_t frame) override;
};

} // namespace QvSim
