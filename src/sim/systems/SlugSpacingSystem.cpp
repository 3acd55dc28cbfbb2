#include "sim/systems/SlugSpacingSystem.h"

#include "sim/managers/UnitAgentManager.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

namespace
{

// Slugs whose distance along one axis exceeds their radii by this much are apart, however the distance is rounded.
constexpr std::int32_t Certainty = 64;

// So many are looked at in one go.
constexpr std::size_t BlockSize = 16;

// Places behind the last slug, to fill its block: too far away to be touched.
constexpr std::int32_t Nowhere = INT32_MIN / 2;

} // namespace

SlugSpacingSystem::SlugSpacingSystem(SimWorld& world) : _world(world)
{
    _slugs.reserve(UnitAgent::PoolSize);
    for (std::vector<std::int32_t>* values : {&_x, &_y, &_radius})
        values->resize(UnitAgent::PoolSize + BlockSize);
}

void SlugSpacingSystem::Update(Fixed, std::int64_t)
{
    _slugs.clear();
    std::ranges::fill(_x, Nowhere);
    for (UnitAgent& slug : _world.Managers.Units->ActiveSlugs())
        if (slug.Body.IsAlive()) {
            _x[_slugs.size()] = slug.Position.X.Raw();
            _y[_slugs.size()] = slug.Position.Y.Raw();
            _radius[_slugs.size()] = slug.CollisionRadius.Raw();
            _slugs.push_back(&slug);
        }

    for (std::size_t a = 0; a < _slugs.size(); ++a)
        for (std::size_t first = 0; first < _slugs.size(); first += BlockSize)
            if (MayTouchAny(a, first))
                for (std::size_t b = first; b < std::min(first + BlockSize, _slugs.size()); ++b)
                    if (b != a)
                        Meet(a, b);
}

// Without a branch inside, so that the compiler compares several slugs at once.
bool SlugSpacingSystem::MayTouchAny(std::size_t slug, std::size_t first) const
{
    const std::int32_t x = _x[slug];
    const std::int32_t y = _y[slug];
    const std::int32_t radius = _radius[slug] + Certainty;
    int touched = 0;
    for (std::size_t i = first; i < first + BlockSize; ++i) {
        const std::int32_t reach = radius + _radius[i];
        touched |= static_cast<int>(std::abs(_x[i] - x) <= reach) & static_cast<int>(std::abs(_y[i] - y) <= reach);
    }
    return touched != 0;
}

void SlugSpacingSystem::Meet(std::size_t a, std::size_t b)
{
    const std::int32_t certainReach = _radius[a] + _radius[b] + Certainty;
    if (std::abs(_x[a] - _x[b]) > certainReach || std::abs(_y[a] - _y[b]) > certainReach)
        return;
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
    for (const std::size_t moved : {a, b}) {
        _x[moved] = _slugs[moved]->Position.X.Raw();
        _y[moved] = _slugs[moved]->Position.Y.Raw();
    }
}

} // namespace QvSim
