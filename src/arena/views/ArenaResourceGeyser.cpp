#include "arena/views/ArenaResourceGeyser.h"

#include "arena/views/ArenaCapturable.h"
#include "arena/views/IArenaMenus.h"
#include "arena/views/OwnerLook.h"
#include "base/Clock.h"
#include "base/Random.h"
#include "engine/container/Container.h"
#include "engine/draw/RingRenderer.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "sim/entities/ResourceGeyser.h"
#include "stage/effects/ArenaBursts.h"
#include "stage/effects/TeamRing.h"
#include "stage/input/TouchBox.h"
#include "stage/rigs/BuildingRig.h"
#include "stage/rigs/GeyserScale.h"

#include <algorithm>

namespace
{
constexpr float GeyserHeight = 2.6f; // of a large one
constexpr float UpToWater = 0.8f;    // of that: who drops slugs onto the water means the geyser
constexpr float RingSize = 2.4f;     // around it
constexpr float CaptureSize = 2.8f;
} // namespace

Template ArenaResourceGeyserTemplate()
{
    return {"Geyser", [](SceneObject& object) {
                object.Add<ArenaResourceGeyser>();
                object.Add<TeamRing>(RingSize);
                object.Add<ArenaCapturable>();
                RingRenderer::AddShadow(object, 0.9f);
                AddBuildingBody(object);
            }};
}

void ArenaResourceGeyser::Inject(Container& services)
{
    _services = &services;
    _clock = &services.Get<Clock>();
    _bursts = &services.Get<ArenaBursts>();
    _pictures = &services.Get<ArenaAssetLibrary>();
    _menus = services.Find<IArenaMenus>();
    _geyser = &services.Get<const QvSim::ResourceGeyser>();
}

void ArenaResourceGeyser::Awake()
{
    Object().Get<RingRenderer>()->Radius *= CalculateScale();
    AddTouchBox(Object(), 1.4f, std::max(1.2f, UpToWater * GeyserHeight * CalculateScale()));
    Object().Get<ArenaCapturable>()->Watch(*_geyser, CaptureSize * RingScale());
    ShowOwner(_geyser->Owner().TryGetTeamOwner());
}

float ArenaResourceGeyser::CalculateScale() const
{
    return GeyserScale(_geyser->Size);
}

void ArenaResourceGeyser::Update()
{
    _secondsToSpout -= _clock->FrameTime();
    const SceneObject& body = *Object().Find("Body");
    if (_secondsToSpout > 0 || !body.IsActive())
        return;
    _secondsToSpout = Random::Range(4.0f, 9.0f);
    body.Get<BuildingRig>()->Play(Motions::Bounce);
    _bursts->Play(Burst::Drop, Object().Position() + Vector3{0, 0.7f * GeyserHeight * CalculateScale(), 0},
                  Colors::White, 0.6f + 0.6f * CalculateScale());
}

// Small sites need room around them too.
float ArenaResourceGeyser::RingScale() const
{
    return 0.4f + 0.6f * CalculateScale();
}

void ArenaResourceGeyser::ShowOwner(const QvSim::SimTeam* team)
{
    const OwnerLook look = OwnerLook::Of(team, *_services);
    Object().Get<TeamRing>()->Show(*look.Colors, RingScale());
    Object().GetBelow<BuildingRig>(true)->Configure(_pictures->Sites.TryGet("geyser"), look.Tint,
                                                    GeyserHeight * CalculateScale());
}

QvSim::EntityRef ArenaResourceGeyser::CapturableRef() const
{
    return _geyser->Ref;
}

void ArenaResourceGeyser::CapturedBy(const QvSim::SimTeam* team)
{
    ShowOwner(team);
    Object().Get<ArenaCapturable>()->Captured(team);
}

void ArenaResourceGeyser::SetExtractor(bool hasOne)
{
    Object().Find("Body")->SetActive(!hasOne);
}

void ArenaResourceGeyser::OnPointerPress(const PointerEvent&)
{
    if (_menus)
        _menus->OpenMenu(Object(), *_geyser);
}
