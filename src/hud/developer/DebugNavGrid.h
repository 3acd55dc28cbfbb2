#pragma once
#include "base/Fixed.h"
#include "engine/draw/WorldRenderer.h"
#include "engine/text/TextLayout.h"

#include <map>

namespace QvSim
{
class SimWorld;
}

// Draws the cells in which slugs find their way over the battlefield, and what it costs to enter each.
class DebugNavGrid final : public WorldRenderer
{
public:
    DebugNavGrid() { Layer = WorldLayer::Above; }

    void ToggleGrid() { SetEnabled(!IsEnabled()); }

    void Inject(Container& services) override;
    bool Draw(DrawList& list, const CameraView& view) override;

private:
    void DrawLines(DrawList& list, const CameraView& view) const;
    void DrawCosts(DrawList& list, const CameraView& view);

    const QvSim::SimWorld* _simWorld = nullptr;
    Fonts* _fonts = nullptr;
    std::map<Fixed, TextLayout> _costs; // there are few different ones
};

DebugNavGrid& AddDebugNavGrid(SceneObject& parent); // hidden at first
