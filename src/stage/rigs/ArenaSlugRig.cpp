#include "stage/rigs/ArenaSlugRig.h"

#include "base/Log.h"
#include "engine/animation/PuppetTimeline.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "stage/rigs/ArenaSlugSkeletonController.h"
#include "stage/rigs/HitMark.h"
#include "stage/rigs/Motions.h"

#include <algorithm>

namespace
{
constexpr float SlugHeight = 1.05f;
constexpr float GhostHeight = 0.6f;
constexpr float GhostPaleness = 0.3f; // its colour tells who has lost somebody

const NameKey Idle = "Idle";
const NameKey Marching = "Marching";
const NameKey OnAttack = "OnAttack";
const NameKey OnDeath = "OnDeath";
const NameKey OnSpawn = "OnSpawn";
const NameKey OnVictory = "OnVictory";
const NameKey FxGroupNeutral = "FxGroupNeutral";
const NameKey FxGroupOnHit = "FxGroupOnHit";
const NameKey FxGroupOnDeath = "FxGroupOnDeath";

// What a slug leaves behind rises and fades.
AnimationClipPtr GhostClip()
{
    using enum AnimatedProperty;
    static const auto clip = std::make_shared<const AnimationClip>(
        AnimationClip{"Ghost",
                      0.9f,
                      {{"", PositionY, {{0, 0.1f}, {0.9f, 1.3f}}},
                       {"", ScaleX, {{0, 0.3f}, {0.25f, 1}}},
                       {"", ScaleY, {{0, 0.3f}, {0.25f, 1}}},
                       {"", Alpha, {{0, 0}, {0.2f, 0.95f}, {0.5f, 0.8f}, {0.9f, 0}}}}});
    return clip;
}

void PlayOnAll(std::vector<PlayableDirectorUtility>& all, NameKey state)
{
    for (PlayableDirectorUtility& directors : all)
        directors.TryPlay(state);
}
} // namespace

Template ArenaSlugRigTemplate()
{
    return {"SlugRig", [](SceneObject& object) {
                object.Add<ArenaSlugRig>().MinMarchAnimSpeed = 0.5f;
                object.Add<ArenaSlugSkeletonController>();
                object.Add<SpriteRenderer>(nullptr, SlugHeight).HasRim = true;
                object.Add<Puppet>();
                const auto add = [&object](const char* name, const PuppetMotion& motion) {
                    return &object.AddChild(name).Add<PuppetTimeline>(motion);
                };
                auto& body = object.Add<ArenaUnitBodyDirectorGroup>();
                body.MarchingDirector = add("Walk", Motions::Walk);
                body.OnIdleDirectors.Directors = {add("Rest", Motions::Rest)};
                body.OnAttackDirectors.Directors = {add("Lunge", Motions::Lunge), add("Hop", Motions::Hop)};
                body.OnDeathDirectors.Directors = {add("Death", Motions::SlugDeath)};
                body.OnSpawnDirectors.Directors = {add("Spawn", Motions::SlugSpawn)};
                body.OnVictoryDirectors.Directors = {add("Cheer", Motions::Cheer)};

                SceneObject& ghost = object.AddChild("Ghost");
                Assets& assets = object.Services().Get<Assets>();
                ghost.Add<SpriteRenderer>(assets.Get<Picture>("Pictures/effects/ghost"), GhostHeight).Layer =
                    WorldLayer::Above;
                auto& effects = object.Add<ArenaUnitFxDirectorGroup>();
                effects.NeutralDirector = &object.AddChild("Calm").Add<Timeline>(); // shows none of the others
                effects.OnHitDirectors.Directors = {&AddHitMark(object, SlugHeight / 2, SlugHeight)};
                effects.OnDeathDirectors.Directors = {&ghost.Add<Timeline>(GhostClip())};
            }};
}

void ArenaSlugRig::Inject(Container& services)
{
    _pictures = &services.Get<ArenaAssetLibrary>();
    _skeleton = Object().Get<ArenaSlugSkeletonController>();
    _ghost = Object().Find("Ghost")->Get<SpriteRenderer>();
}

void ArenaSlugRig::DoInit()
{
    const auto one = [](Timeline* director) {
        return PlayableDirectorSequenceConfig::WithDirectorsOrNull(SequencingMode::SelectInOrder, {director});
    };
    constexpr auto hold = Timeline::AtEnd::Hold;
    _bodyGroups = Object().GetAllBelow<ArenaUnitBodyDirectorGroup>(true);
    for (const ArenaUnitBodyDirectorGroup* group : _bodyGroups)
        _bodyDirectorUtilities.push_back(
            Directors({{group->OnIdleDirectors, Idle, false, hold},
                       {one(group->MarchingDirector), Marching, false, hold},
                       {group->OnAttackDirectors, OnAttack, false, hold},
                       {group->OnDeathDirectors, OnDeath, false, hold},
                       {group->OnSpawnDirectors, OnSpawn, false, hold},
                       {group->OnVictoryDirectors, OnVictory, false, Timeline::AtEnd::Loop}}));
    for (const ArenaUnitFxDirectorGroup* group : Object().GetAllBelow<ArenaUnitFxDirectorGroup>(true))
        _fxDirectorUtilities.push_back(Directors({{one(group->NeutralDirector), FxGroupNeutral, false, hold},
                                                  {group->OnHitDirectors, FxGroupOnHit, false, hold},
                                                  {group->OnDeathDirectors, FxGroupOnDeath, false, hold}}));
}

void ArenaSlugRig::DoConfigure(const ConfigRequest<ArenaSlugRigConfig>& request,
                               const Lifecycle<ArenaSlugRig>& lifecycle)
{
    const ArenaSlugRigConfig* config = request.TryGetConfigData();
    if (!config)
        return;
    for (auto* all : {&_bodyDirectorUtilities, &_fxDirectorUtilities})
        for (Directors& directors : *all)
            directors.Reset();
    UpdateAppearance();
    config->DoUpdateAppearance.Subscribe([this] { UpdateAppearance(); }).AddTo(lifecycle);

    const PictureTable& icons = _pictures->SlugIcons;
    const std::string& id = config->ResourceId;
    const TeamColor& team = config->TeamColor ? *config->TeamColor : *config->PlayerColor;
    Object().Get<Puppet>()->Wear({icons.TryGet(id), icons.TryGet(id + "_back"), icons.TryGet(id + "_attack")},
                                 _pictures->Tints.GetMPB(*config->PlayerColor, team));
    _ghost->Tint = Lerp(team.ColorPatch, Colors::White, GhostPaleness);
    PlayAnimSpawn();
}

void ArenaSlugRig::UpdateAppearance()
{
    for (std::size_t i = 0; i < _bodyGroups.size(); ++i) {
        UpdateState(_bodyDirectorUtilities[i]);
        AdjustSpeed(_bodyDirectorUtilities[i], *_bodyGroups[i]);
    }
    for (Directors& fx : _fxDirectorUtilities) {
        const auto& current = fx.CurrentlyPlayingInfo();
        if (!current || (current->GroupId != FxGroupNeutral && current->PlayableDirector->IsFinished()))
            fx.TryPlay(FxGroupNeutral);
    }
}

void ArenaSlugRig::UpdateState(Directors& body)
{
    const auto& current = body.CurrentlyPlayingInfo();
    if (!current)
        return PlaySpecifiedAnim(body, _idleSpeedReached ? Idle : Marching);
    const NameKey state = current->GroupId, wanted = _idleSpeedReached ? Idle : Marching;
    const bool isFinished = current->PlayableDirector->IsFinished();
    if (state == OnDeath || state == OnVictory)
        return;
    if (state != Marching && state != Idle) {
        if (isFinished)
            PlaySpecifiedAnim(body, Marching);
        return;
    }
    if (state != wanted && !_loopAnimation && isFinished)
        return PlaySpecifiedAnim(body, wanted);
    _loopAnimation = state == wanted;
    current->PlayableDirector->End = _loopAnimation ? Timeline::AtEnd::Loop : Timeline::AtEnd::Hold;
}

void ArenaSlugRig::AdjustSpeed(Directors& body, const ArenaUnitBodyDirectorGroup& group) const
{
    const auto& current = body.CurrentlyPlayingInfo();
    if (!current || !group.AdjustMarchingSpeedToUnitVelocity)
        return;
    const float usual = group.MarchingSpeedMultiplier;
    const bool isLastCycle = _idleSpeedReached && !_loopAnimation;
    if (current->GroupId == Idle)
        current->PlayableDirector->Speed = usual;
    else if (current->GroupId == Marching && body.GetCanPlay(Idle))
        current->PlayableDirector->Speed = isLastCycle ? usual : std::max(_savedSpeed * usual, MinMarchAnimSpeed);
}

void ArenaSlugRig::PlaySpecifiedAnim(Directors& body, NameKey state)
{
    body.Stop();
    _loopAnimation = true;
    if (!body.TryPlay(state))
        Log::Error(std::string("Missing animation ") + (state == Marching ? "Marching" : "Idle") + " to play ");
}

void ArenaSlugRig::InitialFaceDirection(const Vector3& direction)
{
    _directionNormalized = direction;
    _skeleton->SetMovement(direction, 0);
    ArenaSlugAnimator.Face(direction);
}

void ArenaSlugRig::SetMovement(const Vector3& direction, float speed)
{
    _directionNormalized = direction;
    _skeleton->SetMovement(direction, speed);
    _savedSpeed = speed;
    _idleSpeedReached = speed <= IdleAnimSpeedThreshold;
    if (speed <= SpeedRequirementForRotation)
        return;
    ArenaSlugAnimator.SetSpeed(speed);
    ArenaSlugAnimator.Face(direction);
}

void ArenaSlugRig::PlayAnimSpawn()
{
    _idleSpeedReached = false;
    PlayOnAll(_bodyDirectorUtilities, OnSpawn);
}

void ArenaSlugRig::PlayAnimUseAbility(const Vector3& direction)
{
    _directionNormalized = direction;
    _skeleton->PlayAnimUseAbility(direction);
    ArenaSlugAnimator.Attack();
    ArenaSlugAnimator.Face(direction);
    PlayOnAll(_bodyDirectorUtilities, OnAttack);
}

void ArenaSlugRig::PlayAnimTakeDamage(const QvSim::Damage& damage, const Color& light)
{
    _skeleton->PlayAnimTakeDamage(damage, light);
    ArenaSlugAnimator.Hit();
    PlayOnAll(_fxDirectorUtilities, FxGroupOnHit);
}

void ArenaSlugRig::PlayAnimDeath()
{
    PlayOnAll(_fxDirectorUtilities, FxGroupOnDeath);
    PlayOnAll(_bodyDirectorUtilities, OnDeath);
}

void ArenaSlugRig::PlayAnimVictory()
{
    PlayOnAll(_bodyDirectorUtilities, OnVictory);
}

void ArenaSlugRig::PlayAnimIdle()
{
    _idleSpeedReached = true;
    PlayOnAll(_bodyDirectorUtilities, Idle);
}

void ArenaSlugRig::PlayAnimMarch()
{
    _idleSpeedReached = false;
    PlayOnAll(_bodyDirectorUtilities, Marching);
}

bool ArenaSlugRig::IsDying() const
{
    const auto dies = [](const Directors& directors) {
        const auto& current = directors.CurrentlyPlayingInfo();
        return current && (current->GroupId == OnDeath || current->GroupId == FxGroupOnDeath) &&
               !current->PlayableDirector->IsFinished();
    };
    return std::ranges::any_of(_bodyDirectorUtilities, dies) || std::ranges::any_of(_fxDirectorUtilities, dies);
}
