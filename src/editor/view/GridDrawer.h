#pragma once
#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"

namespace QvEd
{
class MapEditorSession;

// Shows where one tile ends and the next begins.
class GridDrawer final : public Component
{
public:
    void Inject(Container& services) override;
    void Start() override;

private:
    void RedrawGrid();
    void AddLine(const Vector3& from, const Vector3& to);

    MapEditorSession* _session = nullptr;
};
} // namespace QvEd
