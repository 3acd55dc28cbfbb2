#pragma once

class Container;
class Scene;
class SceneObject;

// What any place is shown with: its ground and props (stage/ground), the bodies of slugs, Gorvalds and buildings
// (stage/rigs), bursts (stage/effects), a camera and gestures. Who builds the scene of a place begins with
//
//     AddStage(scene);
//     BuildMapArt(scene.AddObject("Place"), tiles, props, environment);
//
// and finds what it needs as services: Camera, ArenaCameraViewController, IWorldGestureInput, ArenaBursts,
// Factory<ArenaSlugRig, ArenaSlugRigConfig>, Observable<ArenaDeltaTime>, … An ICameraBoundsProvider that is bound as
// well keeps the camera in its bounds, a Crowd parts its members and lets them shine through buildings.
void AddStage(Scene& scene);

// Its parts, for a battle, whose steps come from the simulation.
void AddStageCamera(Scene& scene);
void AddStageGestures(SceneObject& place);
void BindStageBodies(Container& place, int firstSlugs = 0); // so many are made while the place loads
