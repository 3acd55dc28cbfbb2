#include "engine/draw/Mesh.h"

Mesh Mesh::Tile()
{
    return {{{{-0.5f, 0, -0.5f}, {0, 0}},
             {{0.5f, 0, -0.5f}, {1, 0}},
             {{0.5f, 0, 0.5f}, {1, 1}},
             {{-0.5f, 0, 0.5f}, {0, 1}}},
            {{0, 1, 2, 0, 2, 3}}};
}

Mesh Mesh::Walls(Vector2 size, float depth, const Color& color)
{
    Mesh walls{{}, {{}}};
    const Vector2 corners[5] = {{0, 0}, {size.X, 0}, size, {0, size.Y}, {0, 0}};
    for (int side = 0; side < 4; side++) {
        int first = int(walls.Vertices.size());
        Color shaded = Lerp(color, Colors::Black, side % 2 ? 0.0f : 0.2f); // light falls from one side
        for (Vector2 corner : {corners[side], corners[side + 1]}) {
            walls.Vertices.push_back({Vector3::OnGround(corner), {}, shaded});
            walls.Vertices.push_back({Vector3::OnGround(corner, -depth), {}, shaded.WithAlpha(0)});
        }
        for (int corner : {0, 1, 3, 0, 3, 2})
            walls.Parts[0].push_back(first + corner);
    }
    return walls;
}

Mesh Mesh::Merge(std::span<const Piece> pieces)
{
    Mesh merged;
    std::vector<int>& indices = merged.Parts.emplace_back();
    std::vector<int> places; // of a piece's vertices in the merged mesh; those of its other parts stay behind
    for (const Piece& piece : pieces) {
        places.assign(piece.From->Vertices.size(), -1);
        for (int index : piece.From->Parts[piece.Part]) {
            if (places[index] < 0) {
                places[index] = int(merged.Vertices.size());
                MeshVertex vertex = piece.From->Vertices[index];
                vertex.Position = piece.Placement.Point(vertex.Position);
                merged.Vertices.push_back(vertex);
            }
            indices.push_back(places[index]);
        }
    }
    return merged;
}

Box Mesh::Bounds() const
{
    if (Vertices.empty())
        return {};
    Box box{Vertices[0].Position, Vertices[0].Position};
    for (const MeshVertex& vertex : Vertices) {
        const Vector3& place = vertex.Position;
        box.Lower = {std::min(box.Lower.X, place.X), std::min(box.Lower.Y, place.Y), std::min(box.Lower.Z, place.Z)};
        box.Upper = {std::max(box.Upper.X, place.X), std::max(box.Upper.Y, place.Y), std::max(box.Upper.Z, place.Z)};
    }
    return box;
}
