#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <vector>

// Pixels in memory, rows from the top: bytes red, green, blue, opacity, the colours already multiplied by the opacity.
struct PixelImage {
    int Width = 0;
    int Height = 0;
    std::vector<std::uint32_t> Pixels;

    PixelImage() = default;
    PixelImage(int width, int height) : Width(width), Height(height), Pixels(std::size_t(width) * height) {}

    std::uint32_t& At(int x, int y) { return Pixels[std::size_t(y) * Width + x]; }
    std::uint32_t At(int x, int y) const { return Pixels[std::size_t(y) * Width + x]; }
    bool IsEmpty() const { return Pixels.empty(); }
};

// Each throws when the text is no picture, or the file cannot be written.
PixelImage DrawSvg(const std::string& svg, int width, int height);
PixelImage ReadPicture(std::span<const std::byte> file); // PNG and its like
void SavePng(const PixelImage& image, const std::string& path);
