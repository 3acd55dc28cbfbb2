#pragma once
#include "engine/scene/Component.h"

class MapGround;

namespace QvEd
{
class MapEditorEnvironmentProvider;
class MapEditorSession;

// Shows the terrain as a battle does.
class MapDrawer final : public Component
{
public:
    void Inject(Container& services) override;
    void Start() override;

private:
    void Rebuild();

    MapEditorSession* _session = nullptr;
    MapEditorEnvironmentProvider* _environment = nullptr;
    MapGround* _ground = nullptr;
};
} // namespace QvEd
