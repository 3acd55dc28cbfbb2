#include "engine/draw/Picture.h"
#include "base/Log.h"
#include "engine/draw/Atlas.h"
#include <algorithm>
#include <chrono>
#include <cmath>

namespace
{
constexpr float LargestSide = 2048;
constexpr int LargestCoarse = 1022;    // beyond, the upload alone would hold a frame up
constexpr int QuickPixels = 160 * 160; // what a frame draws by itself when there is nothing else to show
constexpr float OutlineShare = 0.045f; // of the height, around it
constexpr int OpacityHeight = 64;      // fine enough for fingers

// The colours of a over those of b, both multiplied by their opacity.
std::uint32_t Over(std::uint32_t a, std::uint32_t b)
{
    std::uint32_t rest = 255 - (a >> 24), mixed = 0;
    for (int shift = 0; shift < 32; shift += 8)
        mixed |= ((a >> shift & 255) + (b >> shift & 255) * rest / 255) << shift;
    return mixed;
}
} // namespace

struct Picture::Level {
    int Height;
    AtlasSlot Slot;
};

class Picture::Source
{
public:
    virtual ~Source() = default;
    virtual Vector2 Size() const = 0;
    virtual PixelImage Draw(int width, int height) const = 0;
    virtual bool IsScalable() const { return true; }

    class Svg;
    class Fixed;
    class Tint;
    class Outline;
};

class Picture::Source::Svg final : public Source
{
public:
    Svg(std::string text, Vector2 size) : _text(std::move(text)), _size(size) {}
    Vector2 Size() const override { return _size; }
    // Our own are known to be whole; a damaged one is empty, and ends no frame.
    PixelImage Draw(int width, int height) const override
    {
        try {
            return DrawSvg(_text, width, height);
        } catch (const std::exception& problem) {
            Log::Error(std::string("A picture can't be drawn: ") + problem.what());
            return PixelImage(1, 1);
        }
    }

private:
    std::string _text;
    Vector2 _size;
};

class Picture::Source::Fixed final : public Source
{
public:
    explicit Fixed(PixelImage pixels) : _pixels(std::move(pixels)) {}
    Vector2 Size() const override { return {float(_pixels.Width), float(_pixels.Height)}; }
    PixelImage Draw(int, int) const override { return _pixels; }
    bool IsScalable() const override { return false; }

private:
    PixelImage _pixels;
};

class Picture::Source::Tint final : public Source
{
public:
    Tint(PicturePtr base, PicturePtr mask, const Color& color)
        : _base(std::move(base)), _mask(std::move(mask)), _color(color)
    {
    }
    Vector2 Size() const override { return _base->Size(); }
    bool IsScalable() const override { return _base->_source->IsScalable(); }

    PixelImage Draw(int width, int height) const override
    {
        PixelImage image = _base->_source->Draw(width, height);
        PixelImage mask = _mask->_source->Draw(image.Width, image.Height);
        const float factors[4] = {_color.R * _color.A, _color.G * _color.A, _color.B * _color.A, _color.A};
        for (int y = 0; y < image.Height; y++)
            for (int x = 0; x < image.Width; x++) {
                std::uint32_t white = mask.At(x * mask.Width / image.Width, y * mask.Height / image.Height);
                std::uint32_t colored = 0;
                for (int channel = 0; channel < 4; channel++)
                    colored |= std::uint32_t(float(white >> channel * 8 & 255) * factors[channel]) << channel * 8;
                image.At(x, y) = Over(colored, image.At(x, y));
            }
        return image;
    }

private:
    PicturePtr _base;
    PicturePtr _mask;
    Color _color;
};

class Picture::Source::Outline final : public Source
{
public:
    Outline(PicturePtr base, const Color& color) : _base(std::move(base)), _color(color) {}
    Vector2 Size() const override
    {
        const float rim = _base->Size().Y * OutlineShare;
        return _base->Size() + Vector2{2 * rim, 2 * rim};
    }
    bool IsScalable() const override { return _base->_source->IsScalable(); }

    PixelImage Draw(int width, int height) const override
    {
        const int reach = std::max(1, int(std::lround(float(height) * OutlineShare / (1 + 2 * OutlineShare))));
        const PixelImage inner = _base->_source->Draw(std::max(1, width - 2 * reach), std::max(1, height - 2 * reach));
        PixelImage image(inner.Width + 2 * reach, inner.Height + 2 * reach);
        for (int y = 0; y < inner.Height; ++y)
            for (int x = 0; x < inner.Width; ++x)
                image.At(x + reach, y + reach) = inner.At(x, y);

        const std::vector<int> ways = WaysAlongColumns(image, reach + 1);
        for (int y = 0; y < image.Height; ++y)
            for (int x = 0; x < image.Width; ++x) {
                int least = (reach + 1) * (reach + 1);
                for (int i = std::max(0, x - reach); i <= std::min(image.Width - 1, x + reach); ++i) {
                    const int way = ways[std::size_t(y * image.Width + i)];
                    least = std::min(least, way * way + (i - x) * (i - x));
                }
                const float opacity = 255 * std::clamp(float(reach) + 0.5f - std::sqrt(float(least)), 0.0f, 1.0f);
                std::uint32_t colored = std::uint32_t(opacity) << 24;
                for (const auto& [part, shift] : {std::pair{_color.R, 0}, {_color.G, 8}, {_color.B, 16}})
                    colored |= std::uint32_t(part * opacity) << shift;
                image.At(x, y) = Over(image.At(x, y), colored);
            }
        return image;
    }

private:
    // From each pixel to the nearest opaque one above or below it, in pixels.
    static std::vector<int> WaysAlongColumns(const PixelImage& image, int most)
    {
        std::vector<int> ways(image.Pixels.size(), most);
        const auto walk = [&](int x, int from, int end, int step) {
            for (int y = from, way = most; y != end; y += step) {
                way = image.At(x, y) >> 24 >= 128 ? 0 : std::min(way + 1, most);
                int& least = ways[std::size_t(y * image.Width + x)];
                least = std::min(least, way);
            }
        };
        for (int x = 0; x < image.Width; ++x) {
            walk(x, 0, image.Height, 1);
            walk(x, image.Height - 1, -1, -1);
        }
        return ways;
    }

    PicturePtr _base;
    Color _color;
};

Picture::Picture(std::shared_ptr<const Source> source, PictureDetails details)
    : _source(std::move(source)), _size(_source->Size()), _details(std::move(details))
{
}

Picture::~Picture() = default;

PicturePtr Picture::FromSvg(std::string svg, Vector2 size, PictureDetails details)
{
    if (size.X <= 0 || size.Y <= 0) {
        PixelImage natural = DrawSvg(svg, 0, 0);
        size = {float(natural.Width), float(natural.Height)};
    }
    return PicturePtr(new Picture(std::make_unique<Source::Svg>(std::move(svg), size), std::move(details)));
}

PicturePtr Picture::FromPixels(PixelImage pixels, PictureDetails details)
{
    return PicturePtr(new Picture(std::make_unique<Source::Fixed>(std::move(pixels)), std::move(details)));
}

PicturePtr Picture::Tinted(PicturePtr base, PicturePtr mask, const Color& color)
{
    PictureDetails details{base->Border(), nullptr, nullptr};
    return PicturePtr(
        new Picture(std::make_unique<Source::Tint>(std::move(base), std::move(mask), color), std::move(details)));
}

PicturePtr Picture::Outlined(PicturePtr base, const Color& color)
{
    PictureDetails details{base->Border(), nullptr, nullptr};
    return PicturePtr(new Picture(std::make_unique<Source::Outline>(std::move(base), color), std::move(details)));
}

float Picture::OpacityAt(Vector2 fraction) const
{
    if (fraction.X < 0 || fraction.X > 1 || fraction.Y < 0 || fraction.Y > 1)
        return 0;
    if (_opacity.IsEmpty())
        _opacity = _source->Draw(std::max(1, int(OpacityHeight * _size.X / _size.Y)), OpacityHeight);
    int x = std::min(int(fraction.X * float(_opacity.Width)), _opacity.Width - 1);
    int y = std::min(int((1 - fraction.Y) * float(_opacity.Height)), _opacity.Height - 1);
    return float(_opacity.At(x, y) >> 24) / 255;
}

Picture::Level& Picture::FindLevel(float wantedHeight, bool coarse) const
{
    int largest = int(LargestSide * std::min(1.0f, _size.Y / _size.X));
    int height = std::clamp(int(std::ceil(wantedHeight)), 1, largest);
    if (coarse) // 6, 14, 30 … pixels: with their margins, they fill a page of the atlas without gaps
        for (height = 6; height * 2 + 2 <= std::min(largest, LargestCoarse) && float(height) < wantedHeight;)
            height = height * 2 + 2;
    if (!_source->IsScalable())
        height = int(_size.Y);

    // A size close by serves too: things that swell for a moment need no pixels of their own.
    int lower = coarse ? height : height - height / 16, upper = coarse ? height : height + height / 8;
    Level* nearest = nullptr;
    for (Level& level : _levels)
        if (level.Height >= lower && level.Height <= upper &&
            (!nearest || std::abs(level.Height - height) < std::abs(nearest->Height - height)))
            nearest = &level;
    return nearest ? *nearest : _levels.emplace_back(height);
}

int Picture::WidthAt(int height) const
{
    return std::max(1, int(std::lround(float(height) * _size.X / _size.Y)));
}

bool Picture::HasCome() const
{
    return _coming.valid() && _coming.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

// Whatever pops up asks for another size in each frame: the one that was drawn for an earlier frame serves meanwhile.
void Picture::TakeEarlierSize(Atlas& atlas, int height) const
{
    if (!HasCome() || _comingHeight == height || !atlas.HasRoom(WidthAt(_comingHeight), _comingHeight))
        return;
    const auto level = std::ranges::find(_levels, _comingHeight, &Level::Height);
    level->Slot = atlas.Add(_coming.get());
}

std::optional<PixelImage> Picture::TryDraw(Atlas& atlas, int height, bool mayWait) const
{
    const int width = WidthAt(height);
    if (!_source->IsScalable() || (!mayWait && width * height <= QuickPixels))
        return atlas.DrawNow([&] { return _source->Draw(width, height); });
    if (!_coming.valid() || (HasCome() && _comingHeight != height)) {
        _coming = atlas.Worker.Draw([source = _source, width, height] { return source->Draw(width, height); });
        _comingHeight = height;
    }
    if (!HasCome() || (mayWait && !atlas.HasRoom(width, height)))
        return std::nullopt;
    return _coming.get();
}

AtlasSlot Picture::Pixels(Atlas& atlas, float wantedHeight, bool coarse) const
{
    const std::size_t wanted = std::size_t(&FindLevel(wantedHeight, coarse) - _levels.data());
    if (atlas.Use(_levels[wanted].Slot))
        return _levels[wanted].Slot;
    TakeEarlierSize(atlas, _levels[wanted].Height);

    // A camera that comes nearer asks for all its pictures anew at once: they get sharp one after the other.
    const Level* present = nullptr;
    for (const Level& level : _levels)
        if ((!present || level.Height > present->Height) && atlas.Use(level.Slot))
            present = &level;
    const AtlasSlot& meanwhile = present ? present->Slot : atlas.Empty();
    const bool mayWait = !atlas.Worker.IsPatient && (present || !atlas.HasTime());
    if (mayWait && atlas.IsBusy())
        return meanwhile;
    if (const std::optional<PixelImage> image = TryDraw(atlas, _levels[wanted].Height, mayWait))
        return _levels[wanted].Slot = atlas.Add(*image);
    return present || mayWait ? meanwhile : Pixels(atlas, std::sqrt(QuickPixels * _size.Y / _size.X) / 1.2f, false);
}
