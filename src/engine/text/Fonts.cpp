#include "engine/text/Fonts.h"
#include "base/Files.h"
#include "engine/draw/Atlas.h"
#include "engine/text/Characters.h"
#include <cmath>
#include <stdexcept>

namespace
{
constexpr int MeasuredSize = 128; // widths are measured large, so that they scale without steps
constexpr std::size_t MostDrawn = 4096;

// Takes the first character off the text. What is no character is skipped byte by byte.
std::uint32_t TakeCharacter(std::string_view& text)
{
    const auto first = static_cast<unsigned char>(text.front());
    text.remove_prefix(1);
    std::uint32_t character = first < 0xc0   ? first
                              : first < 0xe0 ? first & 0x1f
                              : first < 0xf0 ? first & 0xf
                                             : first & 7;
    while (!text.empty() && IsInsideCharacter(text.front())) {
        character = character << 6 | (static_cast<unsigned char>(text.front()) & 0x3f);
        text.remove_prefix(1);
    }
    return character;
}

// Adds white letters to an image, with the first row and column at the place.
void Stamp(PixelImage& image, const SDL_Surface& letters, int left, int top)
{
    for (int y = std::max(0, -top); y < letters.h && y + top < image.Height; y++) {
        const auto* row = reinterpret_cast<const std::uint32_t*>(static_cast<const char*>(letters.pixels) +
                                                                 std::size_t(y) * letters.pitch);
        for (int x = 0; x < letters.w && x + left < image.Width; x++)
            image.At(x + left, y + top) = (row[x] >> 24) * 0x01010101u;
    }
}
} // namespace

Fonts::Fonts(const std::string& folder)
{
    constexpr const char* names[] = {"/DejaVuSans.ttf", "/DejaVuSans-Bold.ttf", "/DroidSansFallbackFull.ttf"};
    for (const Face face : {Face::Normal, Face::Bold, Face::Other}) {
        const std::string name = folder + names[int(face)];
        auto file = Files::Read(name);
        if (file)
            _files[int(face)] = std::move(*file);
        else if (face != Face::Other)
            throw std::runtime_error("no font: " + name);
    }
    if (TTF_Init() != 0)
        throw std::runtime_error(std::string("no fonts: ") + TTF_GetError());
    TTF_Font* measured = Get(MeasuredSize, Face::Normal);
    _ascent = float(TTF_FontAscent(measured)) / MeasuredSize;
    _lineHeight = float(TTF_FontHeight(measured)) / MeasuredSize;
}

Fonts::~Fonts()
{
    for (auto& [key, font] : _fonts)
        TTF_CloseFont(font);
    TTF_Quit();
}

TTF_Font* Fonts::Get(int pixelSize, Face face)
{
    TTF_Font*& font = _fonts[{pixelSize, face}];
    if (!font) {
        const std::string& file = _files[std::min(int(face), int(Face::Other))];
        font = TTF_OpenFontRW(SDL_RWFromConstMem(file.data(), int(file.size())), 1, pixelSize);
        if (!font)
            throw std::runtime_error(std::string("no font: ") + TTF_GetError());
        TTF_SetFontHinting(font, TTF_HINTING_LIGHT_SUBPIXEL);
        if (face == Face::BoldOther) // it has no file of its own
            TTF_SetFontStyle(font, TTF_STYLE_BOLD);
    }
    return font;
}

std::vector<Fonts::Piece> Fonts::Cut(std::string_view text, bool bold)
{
    const Face usual = bold ? Face::Bold : Face::Normal;
    const bool isPlain = std::ranges::all_of(text, [](char byte) { return static_cast<unsigned char>(byte) < 0x80; });
    if (isPlain || _files[int(Face::Other)].empty())
        return {{std::string(text), usual}};
    std::vector<Piece> pieces;
    TTF_Font* letters = Get(MeasuredSize, usual);
    TTF_Font* others = Get(MeasuredSize, Face::Other);
    while (!text.empty()) {
        std::string_view rest = text;
        const std::uint32_t character = TakeCharacter(rest);
        const bool isOther = !TTF_GlyphIsProvided32(letters, character) && TTF_GlyphIsProvided32(others, character);
        const Face face = !isOther ? usual : bold ? Face::BoldOther : Face::Other;
        if (pieces.empty() || pieces.back().Face != face)
            pieces.push_back({"", face});
        pieces.back().Text += text.substr(0, text.size() - rest.size());
        text = rest;
    }
    return pieces;
}

float Fonts::Width(std::string_view text, float size, bool bold)
{
    int whole = 0;
    if (!text.empty())
        for (const Piece& piece : Cut(text, bold)) {
            int width = 0;
            TTF_SizeUTF8(Get(MeasuredSize, piece.Face), piece.Text.c_str(), &width, nullptr);
            whole += width;
        }
    return float(whole) * size / MeasuredSize;
}

int Fonts::CharactersWithin(std::string_view text, float size, float width, bool bold)
{
    int room = int(std::min(width * MeasuredSize / size, 1e9f)), fitting = 0;
    if (text.empty() || room <= 0)
        return 0;
    for (const Piece& piece : Cut(text, bold)) {
        int extent = 0, count = 0;
        TTF_MeasureUTF8(Get(MeasuredSize, piece.Face), piece.Text.c_str(), room, &extent, &count);
        fitting += count;
        room -= extent;
        if (count < CountCharacters(piece.Text))
            break;
    }
    return fitting;
}

PixelImage Fonts::Paint(const std::string& text, int pixelSize, bool bold)
{
    struct Letters {
        std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> Surface;
        int Top;
    };
    TTF_Font* usual = Get(pixelSize, bold ? Face::Bold : Face::Normal);
    std::vector<Letters> painted;
    int width = 0, height = TTF_FontHeight(usual);
    for (const Piece& piece : Cut(text, bold)) {
        TTF_Font* font = Get(pixelSize, piece.Face);
        SDL_Surface* surface = TTF_RenderUTF8_Blended(font, piece.Text.c_str(), {255, 255, 255, 255});
        if (!surface)
            continue;
        const int top = TTF_FontAscent(usual) - TTF_FontAscent(font); // all on one baseline
        painted.push_back({{surface, SDL_FreeSurface}, top});
        width += surface->w;
        height = std::max(height, top + surface->h); // small letters' tails reach a row below the font's height
    }
    PixelImage image(std::max(width, 1), height);
    int left = 0;
    for (const Letters& letters : painted) {
        Stamp(image, *letters.Surface, left, letters.Top);
        left += letters.Surface->w;
    }
    return image;
}

AtlasSlot Fonts::Pixels(Atlas& atlas, const std::string& text, int pixelSize, bool bold)
{
    if (_drawn.size() > MostDrawn)
        _drawn.clear(); // layouts that are still shown have their own copy of the slot
    AtlasSlot& slot = _drawn[{text, pixelSize, bold}];
    if (!atlas.Use(slot))
        slot = atlas.Add(atlas.DrawNow([&] { return Paint(text, pixelSize, bold); }));
    return slot;
}
