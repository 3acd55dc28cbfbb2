#pragma once
#include "engine/draw/WorldRenderer.h"
#include "engine/text/TextLayout.h"

// A text that floats in the world, centred above its object and always upright.
class TextRenderer final : public WorldRenderer
{
public:
    // Style sizes are units of the world here: letters half a tile high have the size 0.5.
    explicit TextRenderer(std::string_view text = {}, const TextStyle& style = {.Size = 0.4f, .Bold = true});

    void Set(std::string_view text);
    const std::string& Text() const { return _text; }

    bool HasOutline = true; // dark, so that it reads on any ground

    void Inject(Container& services) override;
    bool Draw(DrawList& list, const CameraView& view) override;

private:
    Fonts* _fonts = nullptr;
    std::string _text;
    TextStyle _style;
    TextLayout _layout;
    bool _isOld = true;
};
