/*
 * Draws the progress of a capture as a pie over a dark ring on the ground. Watch names the site,
 * Update turns its ownership factor into _completion and picks the tint, and Draw shows both.
 * Captured plays confetti and a wave and clears the progress for the next capture.
 */
#include "arena/views/ArenaCapturable.h"

#include "arena/battle/FixUtil.h"
#include "arena/effects/ArenaFeedback.h"
#include "arena/views/OwnerLook.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "sim/components/Capturable.h"
#include "sim/entities/UnitAgent.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/queriers/UnitAgentQuerier.h"
#include "sim/world/SimWorld.h"
#include "stage/effects/TeamRing.h"

void ArenaCapturable::Inject(Container& services)
{
    _services = &services;
    _world = &services.Get<QvSim::SimWorld>();
    _feedback = &services.Get<ArenaFeedback>();
    _ring = services.Get<Assets>().Get<Picture>("Pictures/marks/capture");
}

void ArenaCapturable::Watch(const QvSim::ICapturableEntity& site, float ringSize)
{
    _site = &site;
    _size = ringSize;
}

void ArenaCapturable::Captured(const QvSim::SimTeam* team)
{
    _completion = 0;
    // Otherwise the next capture would pass for a continued one and keep the old tint.
    _isGrowing = false;
    const Color& color = OwnerLook::Of(team, *_services).Colors->ColorChromeStrong;
    _feedback->Play(Burst::Confetti, Object().Position() + Vector3{0, 0.3f, 0}, color);
    _feedback->Wave(Object().Position(), _size, color);
    Object().Get<TeamRing>()->Swell();
}

void ArenaCapturable::Update()
{
    const float before = _completion;
    // The factor counts down during a capture: 0.7 left gives a pie of 0.3.
    _completion = _site && _site->IsCaptureInProgress() ? 1 - _site->OwnershipFactor.ToFloat() : 0;
    // A standstill leaves _isGrowing as it is, so growth after a pause keeps its colour.
    if (_completion == before)
        return;
    const bool wasGrowing = std::exchange(_isGrowing, _completion > before);
    if (_isGrowing && !wasGrowing) // others may go on with what was given up
        Tint = CapturersColor();
}

// Of the nearest slug that can take the site.
Color ArenaCapturable::CapturersColor() const
{
    const QvSim::UnitAgent* slug = _world->Querier->Units.TryGetNearestUnit(
        FixUtil::FromVec3(Object().Position()), {}, {}, nullptr, [this](const QvSim::UnitAgent& unit) {
            const QvSim::SimTeam* team = unit.Owner().TryGetTeamOwner();
            return team && unit.Body.IsAlive() && _site->CanBeCapturedBy(*team);
        });
    // When no slug qualifies, the look of no owner is used.
    return OwnerLook::Of(slug ? slug->Owner() : QvSim::OwnerInfo(), *_services).Colors->ColorChromeStrong;
}

bool ArenaCapturable::Draw(DrawList& list, const CameraView& view)
{
    const Vector3 place = Object().Position();
    const std::optional<Vector2> center = view.WorldToScreen(place);
    if (!center || _completion <= 0 || !_ring)
        return false;
    const float size = _size * view.PixelsPerUnit(view.Depth(place));
    // Flattened by the camera's tilt: seen straight from above it is a circle, and at 45 degrees
    // its height is about 0.71 of its width.
    const Rectangle area = Rectangle::Around(*center, {size, size * std::abs(view.Forward.Y)});
    list.Draw(*_ring, area, Color::Hex(0x38284a, 0.55f));
    list.DrawPie(_ring.get(), area, _completion, Tint);
    return list.Clip().Overlaps(area);
}
