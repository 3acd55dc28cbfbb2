#pragma once
#include "engine/draw/WorldRenderer.h"
#include "engine/text/TextLayout.h"

namespace QvEd
{
// A few letters on a plate that stands at its object's place, large enough to be read from afar.
class MapLabel final : public WorldRenderer
{
public:
    MapLabel() { Layer = WorldLayer::Above; }

    int Row = 0; // further down, each by its height

    void Configure(const std::string& text, const Color& plate); // an empty text shows nothing

    void Inject(Container& services) override;
    bool Draw(DrawList& list, const CameraView& view) override;

private:
    Fonts* _fonts = nullptr;
    std::string _text;
    Color _plate;
    TextLayout _layout;
    bool _isOld = true;
};
} // namespace QvEd
