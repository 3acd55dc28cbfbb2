/*
 * Turns encoded pictures into pixels whose colours are multiplied by their opacity, and back again
 * for writing. DrawSvg and ReadPicture each let the library make a surface and pass it to
 * FromSurface, which checks it, brings it to one byte order and multiplies. SavePng divides the
 * opacity out again, since PNG stores plain colours. The functions share no state, and a failure
 * of the library leaves them as an exception.
 */
#include "engine/draw/PixelImage.h"
#include <SDL_image.h>
#include <memory>
#include <stdexcept>

namespace
{
using SurfacePtr = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

PixelImage FromSurface(SDL_Surface* loaded)
{
    // Owns the surface from here on. A failed load arrives as null, for which the deleter is not
    // called.
    SurfacePtr original(loaded, SDL_FreeSurface);
    if (!original)
        throw std::runtime_error(std::string("not a picture: ") + IMG_GetError());
    const bool isReady = original->format->format == SDL_PIXELFORMAT_RGBA32;
    // Releasing hands over a surface that is ready, so that the two pointers never free the same
    // one. After a conversion each frees its own.
    SurfacePtr surface(isReady ? original.release()
                               : SDL_ConvertSurfaceFormat(original.get(), SDL_PIXELFORMAT_RGBA32, 0),
                       SDL_FreeSurface);
    if (!surface)
        throw std::runtime_error(SDL_GetError());

    PixelImage image(surface->w, surface->h);
    for (int y = 0; y < image.Height; y++) {
        // Rows are found by the pitch, because a surface may pad them beyond four bytes for each
        // pixel.
        const auto* row = static_cast<const std::uint8_t*>(surface->pixels) + std::size_t(y) * surface->pitch;
        for (int x = 0; x < image.Width; x++, row += 4) {
            std::uint32_t opacity = row[3];
            // Red 200 at opacity 128 becomes 200 * 128 / 255 = 100.
            image.At(x, y) =
                row[0] * opacity / 255 | row[1] * opacity / 255 << 8 | row[2] * opacity / 255 << 16 | opacity << 24;
        }
    }
    return image;
}

// The library reads beyond a gradient's only stop. So it gets each stop twice, which changes no other gradient.
std::string WithEachStopTwice(std::string svg)
{
    constexpr std::string_view start = "<stop";
    for (std::size_t at = svg.find(start); at != std::string::npos; at = svg.find(start, at)) {
        const std::string stop = svg.substr(at, svg.find('>', at) + 1 - at);
        svg.insert(at, stop);
        // Goes past both copies. Otherwise the search would find the second one and double it
        // forever.
        at += 2 * stop.size();
    }
    return svg;
}
} // namespace

PixelImage DrawSvg(const std::string& svg, int width, int height)
{
    const std::string drawn = WithEachStopTwice(svg);
    // The stream reads the string's own memory, so the string is declared first and outlives it.
    const std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)> text(SDL_RWFromConstMem(drawn.data(), int(drawn.size())),
                                                                  SDL_RWclose);
    return FromSurface(IMG_LoadSizedSVG_RW(text.get(), width, height));
}

PixelImage ReadPicture(std::span<const std::byte> file)
{
    // The 1 lets the library close the stream, which DrawSvg does itself.
    return FromSurface(IMG_Load_RW(SDL_RWFromConstMem(file.data(), int(file.size())), 1));
}

void SavePng(const PixelImage& image, const std::string& path)
{
    SurfacePtr surface(SDL_CreateRGBSurfaceWithFormat(0, image.Width, image.Height, 32, SDL_PIXELFORMAT_RGBA32),
                       SDL_FreeSurface);
    for (int y = 0; surface && y < image.Height; y++) {
        auto* row = static_cast<std::uint8_t*>(surface->pixels) + std::size_t(y) * surface->pitch;
        for (int x = 0; x < image.Width; x++, row += 4) {
            std::uint32_t pixel = image.At(x, y);
            std::uint32_t opacity = pixel >> 24;
            for (int channel = 0; channel < 3; channel++)
                row[channel] = opacity ? std::uint8_t((pixel >> channel * 8 & 255) * 255 / opacity) : 0;
            row[3] = std::uint8_t(opacity);
        }
    }
    if (!surface || IMG_SavePNG(surface.get(), path.c_str()) != 0)
        throw std::runtime_error("cannot write " + path + ": " + SDL_GetError());
}
