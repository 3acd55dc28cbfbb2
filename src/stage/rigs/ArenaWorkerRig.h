/*
 * Joins a skeleton controller, which turns the body, and a Puppet, which moves it, behind one
 * component. Inject finds both on the same object and has to run first.
 */
#pragma once
#include "engine/container/Template.h"
#include "stage/rigs/ArenaSlugSkeletonController.h"

class ArenaAssetLibrary;

// The moving body of a worker.
class ArenaWorkerRig final : public Component
{
public:
    void Inject(Container& services) override;
    void Wear(const std::string& resourceId, bool isLoaded, std::shared_ptr<TintBlock> ownerColors);

    // The direction last given to SetMovement, even a zero one.
    const Vector3& DirectionNormalized() const { return _arenaSlugSkeletonController->DirectionNormalized; }
    void SetMovement(const Vector3& direction, float speed);

private:
    ArenaAssetLibrary* _pictures = nullptr;
    ArenaSlugSkeletonController* _arenaSlugSkeletonController = nullptr; // these are of the same object
    Puppet* _puppet = nullptr;
};
Template ArenaWorkerRigTemplate();
