#include "engine/ui/Plate.h"

void Plate::Draw(DrawList& list, const Rectangle& area)
{
    const Color face = Face * Shade;
    if (Depth <= 0) {
        list.FillRounded(area, Radius, face);
        return;
    }
    const float sunk = IsSunk ? Depth * 0.7f : 0;
    const Color edge{face.R * 0.55f, face.G * 0.55f, face.B * 0.6f, face.A};
    const Color light = Lerp(face, {1, 1, 1, face.A}, 0.14f);
    const Rectangle top{area.X, area.Y + Depth - sunk, area.Width, area.Height - Depth};
    list.FillRounded({area.X, area.Y, area.Width, area.Height - sunk}, Radius, edge);
    list.FillRounded(top, Radius, light);
    list.FillRounded({top.X, top.Y, top.Width, top.Height - 2}, Radius, face);
}
