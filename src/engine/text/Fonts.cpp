#include "engine/text/Fonts.h"
#include "base/Files.h"
#include <SDL_ttf.h>
#include <cmath>
#include <stdexcept>

namespace
{
constexpr int MeasuredSize = 128; // widths are measured large, so that they scale without steps
constexpr std::size_t MostDrawn = 4096;
} // namespace

Fonts::Fonts(const std::string& folder)
{
    for (bool bold : {false, true}) {
        std::string name = folder + (bold ? "/DejaVuSans-Bold.ttf" : "/DejaVuSans.ttf");
        auto file = Files::Read(name);
        if (!file)
            throw std::runtime_error("no font: " + name);
        _files[bold] = std::move(*file);
    }
    if (TTF_Init() != 0)
        throw std::runtime_error(std::string("no fonts: ") + TTF_GetError());
    TTF_Font* measured = Get(MeasuredSize, false);
    _ascent = float(TTF_FontAscent(measured)) / MeasuredSize;
    _lineHeight = float(TTF_FontHeight(measured)) / MeasuredSize;
}

Fonts::~Fonts()
{
    for (auto& [key, font] : _fonts)
        TTF_CloseFont(font);
    TTF_Quit();
}

TTF_Font* Fonts::Get(int pixelSize, bool bold)
{
    TTF_Font*& font = _fonts[{pixelSize, bold}];
    if (!font) {
        const std::string& file = _files[bold];
        font = TTF_OpenFontRW(SDL_RWFromConstMem(file.data(), int(file.size())), 1, pixelSize);
        if (!font)
            throw std::runtime_error(std::string("no font: ") + TTF_GetError());
        TTF_SetFontHinting(font, TTF_HINTING_LIGHT_SUBPIXEL);
    }
    return font;
}

float Fonts::Width(std::string_view text, float size, bool bold)
{
    int width = 0;
    if (!text.empty())
        TTF_SizeUTF8(Get(MeasuredSize, bold), std::string(text).c_str(), &width, nullptr);
    return float(width) * size / MeasuredSize;
}

int Fonts::CharactersWithin(std::string_view text, float size, float width, bool bold)
{
    int extent = 0, count = 0;
    if (!text.empty() && width > 0)
        TTF_MeasureUTF8(Get(MeasuredSize, bold), std::string(text).c_str(), int(width * MeasuredSize / size), &extent,
                        &count);
    return count;
}

AtlasSlot Fonts::Pixels(Atlas& atlas, const std::string& text, int pixelSize, bool bold)
{
    if (_drawn.size() > MostDrawn)
        _drawn.clear(); // layouts that are still shown have their own copy of the slot
    AtlasSlot& slot = _drawn[{text, pixelSize, bold}];
    if (atlas.Use(slot))
        return slot;

    SDL_Surface* surface = TTF_RenderUTF8_Blended(Get(pixelSize, bold), text.c_str(), {255, 255, 255, 255});
    PixelImage image(surface ? surface->w : 1, surface ? surface->h : 1);
    for (int y = 0; surface && y < image.Height; y++) {
        auto* row = reinterpret_cast<const std::uint32_t*>(static_cast<const char*>(surface->pixels) +
                                                           std::size_t(y) * surface->pitch);
        for (int x = 0; x < image.Width; x++)
            image.At(x, y) = (row[x] >> 24) * 0x01010101u;
    }
    SDL_FreeSurface(surface);
    return slot = atlas.Add(image);
}
