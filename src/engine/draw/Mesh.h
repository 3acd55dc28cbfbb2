#pragma once
#include "engine/draw/Picture.h"
#include "engine/math/Box.h"
#include "engine/math/Matrix4.h"
#include <memory>
#include <span>
#include <string>
#include <vector>

// What a surface looks like. Shared: who changes it changes all that wear it.
struct Material {
    std::string Name;
    PicturePtr Picture; // none: the plain colour
    Color Tint = Colors::White;
};
using MaterialPtr = std::shared_ptr<Material>;

struct MeshVertex {
    Vector3 Position;
    Vector2 Uv; // fractions of the picture from its lower left corner
    Color Tint = Colors::White;
};

// Triangles made in code, drawn in their order. Each part wears a material of its own.
struct Mesh {
    std::vector<MeshVertex> Vertices;
    std::vector<std::vector<int>> Parts; // three vertices to a triangle

    // A square of the ground around the origin, one unit wide.
    static Mesh Tile();

    // The sides of a map of that size, which begins at the origin: they go down from its edge and fade away.
    // Drawn before the ground, they make it a slab of land.
    static Mesh Walls(Vector2 size, float depth, const Color& color);

    struct Piece {
        const Mesh* From;
        int Part;
        Matrix4 Placement;
    };
    // One part, made of parts of others, each carried to its place.
    static Mesh Merge(std::span<const Piece> pieces);

    Box Bounds() const;
};
using MeshPtr = std::shared_ptr<const Mesh>;
