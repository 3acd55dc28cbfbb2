#pragma once
#include "engine/draw/Mesh.h"
#include "engine/draw/WorldRenderer.h"

// Shows a mesh where its object stands. Made for the ground: its triangles are drawn in their order, not by distance.
class MeshRenderer final : public WorldRenderer
{
public:
    explicit MeshRenderer(MeshPtr mesh = nullptr, std::vector<MaterialPtr> materials = {});

    std::vector<MaterialPtr> Materials; // one for each part of the mesh
    const MeshPtr& Mesh() const { return _mesh; }
    void SetMesh(MeshPtr mesh);

    Vector3 SortPoint() const override; // its middle
    bool Draw(DrawList& list, const CameraView& view) override;

private:
    bool IsInPicture(const CameraView& view) const;

    MeshPtr _mesh;
    Box _bounds;
};
