#include "sim/systems/SlugSpacingSystem.h"

#include "sim/managers/UnitAgentManager.h"
#include "sim/world/SimWorld.h"

#include <bit>

namespace QvSim
{

SlugSpacingSystem::SlugSpacingSystem(SimWorld& world) : SimSystem(world), _crowd(UnitAgent::PoolSize)
{
    _slugs.reserve(UnitAgent::PoolSize);
}

void SlugSpacingSystem::Update(Fixed, std::int64_t)
{
    _slugs.clear();
    _crowd.Clear();
    for (UnitAgent& slug : World.Managers.Units->ActiveSlugs())
        if (slug.Body.IsAlive()) {
            _slugs.push_back(&slug);
            _crowd.Add(slug.Position, slug.CollisionRadius, 0);
        }
    for (int slug = 0; slug < _crowd.Count(); ++slug)
        for (int first = 0; first < _crowd.Count(); first += CrowdIndex::BlockSize)
            MeetBlock(slug, first);
}

// Who is near is asked anew after each meeting, for it may have moved them.
void SlugSpacingSystem::MeetBlock(int slug, int first)
{
    const UnitAgent& unit = *_slugs[slug];
    std::uint32_t left = ~0u;
    while (const std::uint32_t near = left & _crowd.FindNear(unit.Position, unit.CollisionRadius, first)) {
        const int next = std::countr_zero(near);
        left = ~1u << next;
        if (first + next != slug)
            Meet(slug, first + next);
    }
}

void SlugSpacingSystem::Meet(int a, int b)
{
    UnitAgent& slugA = *_slugs[a];
    UnitAgent& slugB = *_slugs[b];
    const Fixed distance = Distance(slugA.Position, slugB.Position);
    const Fixed reach = slugA.CollisionRadius + slugB.CollisionRadius;
    if (distance > reach)
        return;
    const Fixed massA = 1 + slugA.CollisionRadius;
    const Fixed massB = 1 + slugB.CollisionRadius;
    const FixedVector2 direction = Normalized(slugB.Position - slugA.Position);

    FixedVector2& velocityA = slugA.Movement.CurrentVelocity;
    FixedVector2& velocityB = slugB.Movement.CurrentVelocity;
    const FixedVector2 impulse = direction * 2 * Dot(velocityB - velocityA, direction) / (massA + massB);
    velocityA += impulse / massA;
    velocityB += -impulse / massB; // quotients of opposite numbers may round apart

    const FixedVector2 overlap = direction * (reach - distance);
    slugA.Position -= overlap / massA;
    slugB.Position += overlap / massB;
    _crowd.Move(a, slugA.Position);
    _crowd.Move(b, slugB.Position);
}

} // namespace QvSim
