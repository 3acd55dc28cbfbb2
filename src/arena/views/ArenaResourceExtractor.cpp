#include "arena/views/ArenaResourceExtractor.h"

#include "arena/battle/ITextFeedback.h"
#include "arena/effects/ArenaEffects.h"
#include "arena/effects/ArenaFeedback.h"
#include "arena/effects/ManagedEffect.h"
#include "arena/teams/ArenaTeamManager.h"
#include "arena/views/ArenaResourceGeyser.h"
#include "arena/views/ArenaUnitHealthBar.h"
#include "arena/views/OwnerLook.h"
#include "base/Log.h"
#include "engine/container/Container.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "sim/entities/ResourceExtractor.h"
#include "sim/entities/ResourceGeyser.h"
#include "sim/players/SimTeam.h"
#include "stage/rigs/ResourceExtractorRig.h"

namespace
{
constexpr float ExtractorHeight = 3.4f; // on the largest geyser
constexpr float ChimneyHeight = 0.8f;   // of its own
constexpr float TextHeight = 2.2f;
constexpr int HealthOfNotch = 20;
} // namespace

Template ArenaResourceExtractorTemplate()
{
    return {"Extractor", [](SceneObject& object) {
                object.Add<ArenaResourceExtractor>();
                AddBuildingBody<ResourceExtractorRig>(object);
                auto& health = object.AddChild("Above").Add<ArenaUnitHealthBar>();
                health.Width = 1.1f;
                health.NotchPoints = HealthOfNotch;
                object.AddChild("Chimney").Add<ManagedEffect>();
            }};
}

void ArenaResourceExtractor::Inject(Container& services)
{
    _services = &services;
    _pictures = &services.Get<ArenaAssetLibrary>();
    _teams = &services.Get<ArenaTeamManager>();
    _texts = services.Find<ITextFeedback>();
    _effects = &services.Get<ArenaEffects>();
    _feedback = &services.Get<ArenaFeedback>();
    _extractor = &services.Get<const QvSim::ResourceExtractor>();
    _geyser = services.Get<ArenaResourceGeyser>();
    _rig = Object().GetBelow<ResourceExtractorRig>(true);
    _healthBar = Object().GetBelow<ArenaUnitHealthBar>(true);
}

void ArenaResourceExtractor::Awake()
{
    const OwnerLook team = OwnerLook::Of(_extractor->Owner().TryGetTeamOwner(), *_services); // as its geyser
    const float height = ExtractorHeight * _geyser->CalculateScale();
    _geyser->SetExtractor(true);
    _rig->Configure(_pictures->Sites.TryGet("extractor"), team.Tint, height);
    _healthBar->Object().SetLocalPosition({0, height + 0.1f, 0});
    _healthBar->Configure({.Body = &_extractor->Body,
                           .Colors = OwnerLook::Of(_extractor->Owner(), *_services).Colors,
                           .Level = _extractor->Level});
    Object().Find("Chimney")->SetLocalPosition({0, height * ChimneyHeight, 0});
    if (_extractor->ConstructionOperation.IsComplete)
        return StartDrilling();
    _rig->DropIn();
    _rig->StartBuildingEffect(std::max(_extractor->ConstructionOperation.TotalSeconds().ToFloat(), 0.1f));
}

void ArenaResourceExtractor::FinishConstruction()
{
    if (!_geyser || !_geyser->Geyser().Owner().TryGetTeamOwner()) {
        // Can happen: the one that the last owner had built there has fallen meanwhile.
        Log::Warning("An extractor was built on a geyser that is nobody's.");
        return StartDestroy();
    }
    _rig->FinishBuildingEffect();
    StartDrilling();
    _feedback->Play(Burst::Dust, Object().Position(), Colors::White, 1.4f);
}

void ArenaResourceExtractor::StartDrilling()
{
    _rig->StartDrilling();
    const QvSim::SimTeam* team = _extractor->Owner().TryGetTeamOwner();
    const bool isHome = team && team->TeamNumber == QvSim::TeamNumber::HomeTeam;
    if (const Effect* effect = _effects->BuildingEffects.TryGet(isHome ? "extractor_home" : "extractor_away"))
        Object().Find("Chimney")->Get<ManagedEffect>()->Begin(*effect);
}

void ArenaResourceExtractor::OnHealthChanged(const QvSim::Damage& damage)
{
    _healthBar->Refresh();
    if (damage.IsHealing())
        return;
    _rig->Flash();
    if (_teams->IsLocalPlayer(_extractor->Owner().TryGetPlayerOwner()))
        _feedback->Alert(ArenaAlertType::LocalBaseUnderAttack, Object().Position());
}

void ArenaResourceExtractor::GenerateResources(int amount)
{
    _rig->Play(Motions::Bounce);
    _feedback->Play(Burst::Drop, Object().Position() + Vector3{0, 1, 0});
    if (_texts)
        _texts->ShowResource(Object().Position(), TextHeight, amount);
}

void ArenaResourceExtractor::StartDestroy()
{
    _feedback->Play(Burst::Splinter, Object().Position() + Vector3{0, 0.8f, 0});
    _feedback->Play(Burst::Smoke, Object().Position() + Vector3{0, 0.5f, 0}, Colors::White, 1.6f);
    if (_geyser)
        _geyser->SetExtractor(false);
    Object().Destroy();
}
