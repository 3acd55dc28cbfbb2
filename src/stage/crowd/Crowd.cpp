#include "stage/crowd/Crowd.h"

#include "engine/container/Container.h"
#include "engine/draw/Atlas.h"
#include "look/teams/TeamColor.h"
#include "stage/crowd/CrowdMember.h"

namespace
{
constexpr float SecondsBetweenSteps = 0.1f;
constexpr float GlideSeconds = 0.5f;
constexpr float Farthest = 1; // in tiles, from where somebody really is to where it is seen
constexpr float FarthestWhileAiming = 0.4f;
constexpr float PatchWidth = 1.2f;
constexpr float EdgeWidth = 0.08f;
constexpr int AboveAreas = 3; // within the marks on the ground
} // namespace

Crowd::Crowd()
{
    Layer = WorldLayer::Marks;
    Order = AboveAreas;
}

void Crowd::Inject(Container& services)
{
    _camera = &services.Get<Camera>();
}

void Crowd::Advance(float seconds)
{
    _untilNextStep -= seconds;
    if (_untilNextStep <= 0) {
        _untilNextStep = SecondsBetweenSteps;
        GiveWay();
    }
    const float share = 1 - std::exp(-4 * seconds / GlideSeconds); // nearly all of the way in that time
    for (CrowdMember* member : _members)
        member->_aside = Lerp(member->_aside, member->_nextAside, share);
}

void Crowd::GiveWay()
{
    const CameraView view = _camera->View();
    const Vector3 right = view.Right, away{-right.Z, 0, right.X};
    const float slant = std::max(std::abs(view.Forward.Y), 0.1f);
    const auto onScreen = [&](const Vector3& place) { return Vector2{Dot(place, right), Dot(place, away) * slant}; };

    _places.clear();
    for (const CrowdMember* member : _members)
        _places.push_back({onScreen(member->Place), onScreen(member->_nextAside), std::max(member->_scale, 1.0f)});
    _blocked.clear();
    for (const CrowdObstacle* obstacle : _obstacles)
        _blocked.push_back({onScreen(obstacle->Object().Position()) + Vector2{0, obstacle->Above}, obstacle->Room});
    _givingWay.Step(_places, _blocked, StaysClose ? FarthestWhileAiming : Farthest);
    for (std::size_t i = 0; i < _members.size(); ++i)
        _members[i]->_nextAside = right * _places[i].Aside.X + away * (_places[i].Aside.Y / slant);
}

// All edges lie below all patches.
bool Crowd::Draw(DrawList& list, const CameraView& view)
{
    _patches.clear();
    for (const CrowdMember* member : _members) {
        const Vector3 place = member->Object().Position();
        const std::optional<Vector2> center = view.WorldToScreen(place);
        if (!center)
            continue;
        const float unit = view.PixelsPerUnit(view.Depth(place));
        const Patch patch{member->_colors, member->_team, *center, PatchWidth * member->_scale * unit,
                          EdgeWidth * unit};
        if (list.Clip().Overlaps(Rectangle::Around(*center, {2 * patch.Width, 2 * patch.Width})))
            _patches.push_back(patch);
    }
    _slant = std::abs(view.Forward.Y);
    for (const Patch& patch : _patches)
        Draw(list, patch, patch.Width + 2 * patch.Edge, patch.Team->ColorPatchEdge);
    for (const Patch& patch : _patches)
        Draw(list, patch, patch.Width, patch.Colors->ColorPatch);
    return !_patches.empty();
}

void Crowd::Draw(DrawList& list, const Patch& patch, float width, const Color& tint) const
{
    if (!patch.Colors->SpritePatch)
        return;
    const Vector2 x{width / 2, 0}, y{0, width / 2 * _slant}, &center = patch.Center;
    list.Quad(list.PixelsOf(*patch.Colors->SpritePatch, width),
              {center - x - y, center + x - y, center + x + y, center - x + y}, tint);
}
