#include "engine/draw/MeshRenderer.h"

MeshRenderer::MeshRenderer(MeshPtr mesh, std::vector<MaterialPtr> materials) : Materials(std::move(materials))
{
    Layer = WorldLayer::Ground;
    SetMesh(std::move(mesh));
}

void MeshRenderer::SetMesh(MeshPtr mesh)
{
    _mesh = std::move(mesh);
    _bounds = _mesh ? _mesh->Bounds() : Box{};
}

Vector3 MeshRenderer::SortPoint() const
{
    return Object().ToWorld().Point(_bounds.Center());
}

bool MeshRenderer::IsInPicture(const CameraView& view) const
{
    const Matrix4& place = Object().ToWorld();
    Vector2 lower{INFINITY, INFINITY}, upper{-INFINITY, -INFINITY};
    for (int i = 0; i < 8; i++) {
        Vector3 corner{i & 1 ? _bounds.Upper.X : _bounds.Lower.X, i & 2 ? _bounds.Upper.Y : _bounds.Lower.Y,
                       i & 4 ? _bounds.Upper.Z : _bounds.Lower.Z};
        std::optional<Vector2> pixels = view.WorldToScreen(place.Point(corner));
        if (!pixels)
            return true; // reaches behind the camera: leave it to the triangles
        lower = {std::min(lower.X, pixels->X), std::min(lower.Y, pixels->Y)};
        upper = {std::max(upper.X, pixels->X), std::max(upper.Y, pixels->Y)};
    }
    return upper.X >= 0 && upper.Y >= 0 && lower.X <= view.WindowSize.X && lower.Y <= view.WindowSize.Y;
}

bool MeshRenderer::Draw(DrawList& list, const CameraView& view)
{
    if (!_mesh || !IsInPicture(view))
        return false;
    Matrix4 toPixels = view.ToPixels * Object().ToWorld();
    float unit = view.PixelsPerUnit(view.Depth(SortPoint()));
    for (std::size_t part = 0; part < std::min(_mesh->Parts.size(), Materials.size()); part++)
        if (const Material* material = Materials[part].get())
            list.Draw(*_mesh, int(part), *material, toPixels, unit);
    return true;
}
