/*
 * Dresses a worker in the picture of what it is and carries, and moves it. Each SetMovement goes
 * to the skeleton controller for the facing and then to the Puppet for pace and motion.
 */
#include "stage/rigs/ArenaWorkerRig.h"

#include "engine/container/Container.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "stage/rigs/Motions.h"

namespace
{
constexpr float WorkerHeight = 0.8f;
constexpr float SlowestStep = 0.5f;
} // namespace

Template ArenaWorkerRigTemplate()
{
    return {"WorkerRig", [](SceneObject& object) {
                object.Add<ArenaWorkerRig>();
                object.Add<ArenaSlugSkeletonController>();
                object.Add<SpriteRenderer>(nullptr, WorkerHeight);
                object.Add<Puppet>();
            }};
}

void ArenaWorkerRig::Inject(Container& services)
{
    _pictures = &services.Get<ArenaAssetLibrary>();
    _arenaSlugSkeletonController = Object().Get<ArenaSlugSkeletonController>();
    _puppet = Object().Get<Puppet>();
}

void ArenaWorkerRig::Wear(const std::string& resourceId, bool isLoaded, std::shared_ptr<TintBlock> ownerColors)
{
    // A loaded worker has a picture of its own, found by name: "x" becomes "x_loaded".
    const std::string picture = isLoaded ? resourceId + "_loaded" : resourceId;
    _puppet->Wear({.Front = _pictures->WorkerIcons.TryGet(picture)}, std::move(ownerColors));
}

void ArenaWorkerRig::SetMovement(const Vector3& direction, float speed)
{
    _arenaSlugSkeletonController->SetMovement(direction, speed);
    // A speed of 0.2 steps at 0.5, so slow walkers do not seem frozen; standing, it breathes at 1.
    _puppet->Speed = speed > 0 ? std::max(speed, SlowestStep) : 1;
    _puppet->Continue(speed > 0 ? Motions::Walk : Motions::Idle);
}
