#include "stage/rigs/ArenaGorvaldRig.h"

#include "base/Text.h"
#include "engine/animation/PuppetTimeline.h"
#include "engine/container/Container.h"
#include "engine/draw/Camera.h"
#include "engine/draw/RingRenderer.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "stage/effects/ArenaBursts.h"
#include "stage/rigs/Motions.h"

#include <algorithm>

namespace
{
constexpr float GorvaldHeight = 2.1f;
constexpr float GorvaldFeet = 0.115f;
constexpr float FlagRadius = 1.5f;
constexpr Vector3 Middle{0, 1, 0};

const NameKey BodyIdle = "BodyIdle";
const NameKey BodyAppear = "BodyAppear";
const NameKey BodyDisappear = "BodyDisappear";
const NameKey BodyUseAbility = "BodyUseAbility";
const NameKey BodyTakingDamage = "BodyTakingDamage";
} // namespace

Template ArenaGorvaldRigTemplate()
{
    return {"GorvaldRig", [](SceneObject& object) {
                object.Add<ArenaGorvaldRig>();
                RingRenderer::AddShadow(object, 0.7f);
                object.Add<SpriteRenderer>(nullptr, GorvaldHeight).Pivot.Y = GorvaldFeet;
                object.Add<Puppet>();
                SceneObject& flag = object.AddChild("Flag");
                flag.Add<RingRenderer>(FlagRadius).IsSoft = true;
                object.Get<ArenaGorvaldRig>()->PositionBeneathControlPoint = flag;
                const auto add = [&object](const char* name, const PuppetMotion& motion) {
                    return &object.AddChild(name).Add<PuppetTimeline>(motion);
                };
                auto& body = object.Add<ArenaGorvaldBodyDirectorGroup>();
                body.IdleDirector = add("Idle", Motions::Idle);
                body.AppearDirectors.Directors = {add("Appear", Motions::Appear)};
                body.DisappearDirectors.Directors = {add("Teleport", Motions::Teleport)};
                body.UseAbilityDirectors.Directors = {add("Cast", Motions::Cast)};
                body.TakingDamageDirectors.Directors = {add("Recoil", Motions::Recoil)};
                body.SpecialDirectors = {{ArenaGorvaldRig::DisappearType::Destroyed, {{add("Fall", Motions::Fall)}}}};
            }};
}

void ArenaGorvaldRig::Inject(Container& services)
{
    _pictures = &services.Get<ArenaAssetLibrary>();
    _camera = &services.Get<Camera>();
    _bursts = &services.Get<ArenaBursts>();
    _puppet = Object().Get<Puppet>();
}

void ArenaGorvaldRig::DoInit()
{
    constexpr auto hold = Timeline::AtEnd::Hold;
    for (const ArenaGorvaldBodyDirectorGroup* group : Object().GetAllBelow<ArenaGorvaldBodyDirectorGroup>(true)) {
        std::vector<PlayableDirectorUtility::GroupConfig> states{
            {PlayableDirectorSequenceConfig::WithDirectorsOrNull(SequencingMode::SelectInOrder, {group->IdleDirector}),
             BodyIdle, false, Timeline::AtEnd::Loop},
            {group->AppearDirectors, BodyAppear, false, hold},
            {group->DisappearDirectors, BodyDisappear, false, hold},
            {group->UseAbilityDirectors, BodyUseAbility, false, hold},
            {group->TakingDamageDirectors, BodyTakingDamage, false, hold}};
        for (std::size_t i = 0; i < group->SpecialDirectors.size(); ++i) {
            const NameKey key(Format("Special_{0}", i));
            states.push_back({group->SpecialDirectors[i].DirectorSequenceConfig, key, false, hold});
            _specialSequences.emplace_back(key, group->SpecialDirectors[i].Disappear);
        }
        _bodyDirectorUtilities.emplace_back(std::move(states));
    }
}

void ArenaGorvaldRig::DoConfigure(const ConfigRequest<ArenaGorvaldRigConfig>& request,
                                  const Lifecycle<ArenaGorvaldRig>& lifecycle)
{
    _disappearing.reset();
    const ArenaGorvaldRigConfig* config = request.TryGetConfigData();
    if (!config)
        return;
    if (PositionBeneathControlPoint) {
        PositionBeneathControlPoint->SetActive(true);
        PositionBeneathControlPoint->Get<RingRenderer>()->Tint = config->PlayerColor->ColorChromeStrong.WithAlpha(0.5f);
    }
    _lastFlagPosition.reset();
    for (PlayableDirectorUtility& body : _bodyDirectorUtilities)
        body.Reset();
    UpdateAppearance();
    config->DoUpdateAppearance
        .Subscribe([this] { return _disappearing ? FinishOnceDisappeared() : UpdateAppearance(); })
        .AddTo(lifecycle);

    const PictureTable& icons = _pictures->GorvaldIcons;
    _puppet->Wear({.Front = icons.TryGet(config->ResourceId), .Action = icons.TryGet(config->ResourceId + "_cast")},
                  _pictures->Tints.GetMPB(*config->PlayerColor));
}

void ArenaGorvaldRig::UpdateAppearance()
{
    MoveMarker();
    for (PlayableDirectorUtility& body : _bodyDirectorUtilities) {
        const auto& current = body.CurrentlyPlayingInfo();
        if (current && (current->GroupId == BodyIdle || !current->PlayableDirector->IsFinished()))
            continue;
        body.Stop();
        body.TryPlay(BodyIdle);
    }
}

void ArenaGorvaldRig::MoveMarker()
{
    if (!PositionBeneathControlPoint)
        return;
    const Vector3 place = _lastFlagPosition.value_or(Object().Position());
    if (Distance(PositionBeneathControlPoint->Position(), place) > 0.0001f)
        PositionBeneathControlPoint->SetPosition(place);
}

void ArenaGorvaldRig::SetDirection(const Vector3& directionNormalized)
{
    const Vector3 right = _camera->Object().LocalRotation() * Vector3{1, 0, 0};
    _puppet->Face(false, Dot(directionNormalized, right) < 0);
}

void ArenaGorvaldRig::DoAppear()
{
    for (PlayableDirectorUtility& body : _bodyDirectorUtilities)
        body.TryPlay(BodyAppear);
    _bursts->Play(Burst::Glow, Object().Position());
}

void ArenaGorvaldRig::PlayAnimUseAbility()
{
    for (PlayableDirectorUtility& body : _bodyDirectorUtilities)
        body.TryPlay(BodyUseAbility);
    _bursts->Play(Burst::Star, Object().Position() + Middle * 1.6f, Colors::White, 1.3f);
    _bursts->Play(Burst::Dust, Object().Position(), Colors::White, 1.4f);
}

void ArenaGorvaldRig::PlayAnimTakeDamage()
{
    _puppet->Flash();
    for (PlayableDirectorUtility& body : _bodyDirectorUtilities)
        body.TryPlay(BodyTakingDamage);
}

bool ArenaGorvaldRig::TryPlaySpecial(PlayableDirectorUtility& body, DisappearType type)
{
    const auto special = std::ranges::find(_specialSequences, type, &std::pair<NameKey, DisappearType>::second);
    return special != _specialSequences.end() && body.TryPlay(special->first);
}

Task<> ArenaGorvaldRig::DisappearThenFinish(DisappearType type)
{
    if (PositionBeneathControlPoint)
        PositionBeneathControlPoint->SetActive(false);
    for (PlayableDirectorUtility& body : _bodyDirectorUtilities)
        if (!TryPlaySpecial(body, type) && !body.TryPlay(BodyDisappear))
            body.Stop();
    if (type == DisappearType::BeginningTeleport)
        _bursts->Play(Burst::Glow, Object().Position() + Middle);
    return _disappearing.emplace().Task();
}

void ArenaGorvaldRig::FinishOnceDisappeared()
{
    for (const PlayableDirectorUtility& body : _bodyDirectorUtilities)
        if (const auto& current = body.CurrentlyPlayingInfo(); current && !current->PlayableDirector->IsFinished())
            return;
    _bursts->Play(Burst::Smoke, Object().Position() + Middle * 0.4f, Colors::White, 1.6f);
    const TaskSource<> disappearing = *std::exchange(_disappearing, std::nullopt);
    Finish();
    disappearing.TryComplete();
}
