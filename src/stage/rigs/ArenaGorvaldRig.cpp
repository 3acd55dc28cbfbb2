#include "stage/rigs/ArenaGorvaldRig.h"

#include "base/Text.h"
#include "engine/animation/PuppetTimeline.h"
#include "engine/container/Container.h"
#include "engine/draw/Camera.h"
#include "engine/draw/RingRenderer.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "stage/crowd/ShineThrough.h"
#include "stage/effects/ArenaBursts.h"
#include "stage/rigs/HitMark.h"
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
const NameKey FxNeutral = "FxNeutral";
const NameKey FxTakingDamage = "FxTakingDamage";
} // namespace

Template ArenaGorvaldRigTemplate()
{
    return {"GorvaldRig", [](SceneObject& object) {
                object.Add<ArenaGorvaldRig>();
                RingRenderer::AddShadow(object, 0.7f);
                object.Add<SpriteRenderer>(nullptr, GorvaldHeight).Pivot.Y = GorvaldFeet;
                object.Add<Puppet>();
                object.Add<ShineThrough>();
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
                body.SpecialDirectors = {{ArenaGorvaldBodyDirectorGroup::SpecialSequenceCategory::Disappear,
                                          ArenaGorvaldRig::DisappearType::Destroyed,
                                          {{add("Fall", Motions::Fall)}}}};
                auto& effects = object.Add<ArenaGorvaldFxDirectorGroup>();
                effects.NeutralDirector = &object.AddChild("Calm").Add<Timeline>(); // shows none of the others
                effects.TakingDamageDirectors.Directors = {
                    &AddHitMark(object, GorvaldHeight / 2, GorvaldHeight * 0.8f)};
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
    const auto one = [](Timeline* director) {
        return PlayableDirectorSequenceConfig::WithDirectorsOrNull(SequencingMode::SelectInOrder, {director});
    };
    for (const ArenaGorvaldBodyDirectorGroup* group : Object().GetAllBelow<ArenaGorvaldBodyDirectorGroup>(true)) {
        std::vector<PlayableDirectorUtility::GroupConfig> states{
            {one(group->IdleDirector), BodyIdle, false, Timeline::AtEnd::Loop},
            {group->AppearDirectors, BodyAppear, false, hold},
            {group->DisappearDirectors, BodyDisappear, false, hold},
            {group->UseAbilityDirectors, BodyUseAbility, false, hold},
            {group->TakingDamageDirectors, BodyTakingDamage, false, hold}};
        for (std::size_t i = 0; i < group->SpecialDirectors.size(); ++i) {
            const NameKey key(Format("Special_{0}", i));
            states.push_back({group->SpecialDirectors[i].DirectorSequenceConfig, key, false, hold});
            _specialSequences.push_back(
                {key, group->SpecialDirectors[i].Category, group->SpecialDirectors[i].Disappear});
        }
        _bodyDirectorUtilities.emplace_back(std::move(states));
    }
    for (const ArenaGorvaldFxDirectorGroup* group : Object().GetAllBelow<ArenaGorvaldFxDirectorGroup>(true))
        _fxDirectorUtilities.push_back(
            PlayableDirectorUtility({{one(group->NeutralDirector), FxNeutral, false, hold},
                                     {group->TakingDamageDirectors, FxTakingDamage, false, hold}}));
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
    for (auto* all : {&_bodyDirectorUtilities, &_fxDirectorUtilities})
        for (PlayableDirectorUtility& directors : *all)
            directors.Reset();
    UpdateAppearance();
    config->DoUpdateAppearance
        .Subscribe([this] { return _disappearing ? FinishOnceDisappeared() : UpdateAppearance(); })
        .AddTo(lifecycle);

    const PictureTable& icons = _pictures->GorvaldIcons;
    _puppet->Wear(
        {.Front = icons.TryGet(config->ResourceId), .Action = icons.TryGet(config->ResourceId + "_cast")},
        _pictures->Tints.GetMPB(*config->PlayerColor, config->TeamColor ? *config->TeamColor : *config->PlayerColor));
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
    for (PlayableDirectorUtility& effects : _fxDirectorUtilities) {
        const auto& current = effects.CurrentlyPlayingInfo();
        if (!current || (current->GroupId != FxNeutral && current->PlayableDirector->IsFinished()))
            effects.TryPlay(FxNeutral);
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
    ArenaGorvaldAnimator.Face(directionNormalized);
}

void ArenaGorvaldRig::DoAppear()
{
    PlayOnAllBodies(BodyAppear, Category::Appear);
    _bursts->Play(Burst::Glow, Object().Position());
}

void ArenaGorvaldRig::PlayAnimUseAbility()
{
    ArenaGorvaldAnimator.Attack();
    PlayOnAllBodies(BodyUseAbility, Category::UseAbility);
    _bursts->Play(Burst::Star, Object().Position() + Middle * 1.6f, Colors::White, 1.3f);
    _bursts->Play(Burst::Dust, Object().Position(), Colors::White, 1.4f);
}

void ArenaGorvaldRig::PlayAnimTakeDamage()
{
    _puppet->Flash();
    ArenaGorvaldAnimator.Hit();
    PlayOnAllBodies(BodyTakingDamage, Category::TakingDamage);
    for (PlayableDirectorUtility& effects : _fxDirectorUtilities)
        effects.TryPlay(FxTakingDamage);
}

void ArenaGorvaldRig::PlayOnAllBodies(NameKey usual, Category category)
{
    for (PlayableDirectorUtility& body : _bodyDirectorUtilities)
        TryPlay(body, usual, category);
}

bool ArenaGorvaldRig::TryPlay(PlayableDirectorUtility& body, NameKey usual, Category category, DisappearType type)
{
    const auto special = std::ranges::find_if(_specialSequences, [&](const SpecialSequence& sequence) {
        return sequence.Category == category && sequence.Disappear == type;
    });
    return (special != _specialSequences.end() && body.TryPlay(special->Key)) || body.TryPlay(usual);
}

Task<> ArenaGorvaldRig::DisappearThenFinish(DisappearType type)
{
    if (PositionBeneathControlPoint)
        PositionBeneathControlPoint->SetActive(false);
    for (PlayableDirectorUtility& body : _bodyDirectorUtilities)
        if (!TryPlay(body, BodyDisappear, Category::Disappear, type))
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
