#include "engine/draw/DrawList.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/Mesh.h"
#include "engine/text/Fonts.h"
#include "engine/text/TextLayout.h"
#include <array>
#include <cmath>
#include <cstring>

namespace
{
constexpr int LargestLetters = 128; // in pixels; larger ones are stretched

// Where letters are turned or stretched anyway, one size serves for many.
int SharedLetterSize(int wanted)
{
    if (wanted <= 12)
        return wanted;
    return std::min(int(std::exp2(std::ceil(std::log2(float(wanted)) * 2) / 2)), LargestLetters);
}

// Where the hand of a clock points after a share of its turn: on a disc, or on the edge of its square. Both are 1 wide.
Vector2 HandOnDisc(float turn)
{
    return {0.5f + std::sin(turn * 2 * Pi) / 2, 0.5f + std::cos(turn * 2 * Pi) / 2};
}
Vector2 HandOnEdge(float turn)
{
    const Vector2 hand{std::sin(turn * 2 * Pi), std::cos(turn * 2 * Pi)};
    return Vector2{0.5f, 0.5f} + hand * (0.5f / std::max(std::abs(hand.X), std::abs(hand.Y)));
}
} // namespace

void DrawList::Clear(Vector2 windowSize)
{
    _windowSize = windowSize;
    _vertices.clear();
    _indices.clear();
    _batches.clear();
    _clips.assign(1, {0, 0, windowSize.X, windowSize.Y});
    _tint = Colors::White;
    Background = Colors::Black;
    ResetTransform();
}

bool DrawList::ShowsSameAs(const DrawList& other) const
{
    static_assert(sizeof(SDL_Vertex) == 20, "it has no gaps whose bytes may be anything");
    if (_vertices.size() != other._vertices.size() || _windowSize != other._windowSize ||
        Background != other.Background || _batches != other._batches)
        return false;
    return _vertices.empty() ||
           (std::memcmp(_vertices.data(), other._vertices.data(), _vertices.size() * sizeof(SDL_Vertex)) == 0 &&
            _indices == other._indices);
}

// --- Places

void DrawList::SetTransform(const Matrix4& toPixels)
{
    _transform = toPixels;
    const auto& m = _transform.M;
    _isFlat = m[3][0] == 0 && m[3][1] == 0;
    _isUpright = _isFlat && m[0][1] == 0 && m[1][0] == 0 && m[0][0] > 0 && m[1][1] > 0;
    // How far a step along y carries at the origin, the perspective included.
    float w = m[3][3], x = m[0][1] * w - m[0][3] * m[3][1], y = m[1][1] * w - m[1][3] * m[3][1];
    _scale = w > 0 ? std::sqrt(x * x + y * y) / (w * w) : 0;
}

bool DrawList::ToPixels(Vector2 point, Vector2& pixels) const
{
    const auto& m = _transform.M;
    pixels = {m[0][0] * point.X + m[0][1] * point.Y + m[0][3], m[1][0] * point.X + m[1][1] * point.Y + m[1][3]};
    if (_isFlat && m[3][3] == 1)
        return true;
    float w = m[3][0] * point.X + m[3][1] * point.Y + m[3][3];
    if (w <= 0)
        return false;
    pixels = pixels / w;
    return true;
}

void DrawList::PushClip(const Rectangle& area)
{
    Vector2 lower{INFINITY, INFINITY}, upper{-INFINITY, -INFINITY}, corner;
    for (Vector2 part : {Vector2{0, 0}, {1, 0}, {0, 1}, {1, 1}})
        if (ToPixels(area.At(part), corner)) {
            lower = {std::min(lower.X, corner.X), std::min(lower.Y, corner.Y)};
            upper = {std::max(upper.X, corner.X), std::max(upper.Y, corner.Y)};
        }
    Rectangle pixels;
    if (lower.X <= upper.X)
        pixels =
            Rectangle::Between({std::round(lower.X), std::round(lower.Y)}, {std::round(upper.X), std::round(upper.Y)});
    _clips.push_back(Intersection(_clips.back(), pixels));
}

bool DrawList::AppearsAt(const Rectangle& area) const
{
    if (!_isUpright)
        return !_clips.back().IsEmpty();
    Vector2 lower, upper;
    ToPixels(area.Lower(), lower);
    ToPixels(area.Upper(), upper);
    return _clips.back().Overlaps(Rectangle::Between(lower, upper).Inset(-1));
}

// --- Vertices

int DrawList::Begin(SDL_Texture* texture)
{
    if (_batches.empty() || _batches.back().Texture != texture || _batches.back().Clip != _clips.back())
        _batches.push_back({texture, _clips.back(), int(_vertices.size()), int(_indices.size())});
    return int(_vertices.size()) - _batches.back().FirstVertex;
}

inline void DrawList::Add(Vector2 pixels, Vector2 uv, SDL_Color color)
{
    _vertices.push_back({{pixels.X, _windowSize.Y - pixels.Y}, color, {uv.X, uv.Y}});
}

inline void DrawList::AddQuad(int first)
{
    _indices.insert(_indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
}

inline SDL_Color DrawList::Premultiplied(const Color& color) const
{
    float opacity = color.A * _tint.A;
    auto byte = [](float value) { return std::uint8_t(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); };
    return {byte(color.R * _tint.R * opacity), byte(color.G * _tint.G * opacity), byte(color.B * _tint.B * opacity),
            byte(opacity)};
}

void DrawList::Quad(const AtlasSlot& pixels, const Vector2 (&corners)[4], const Color& tint, bool isGlowing)
{
    SDL_Color color = Premultiplied(tint);
    if (isGlowing)
        color.a = 0; // hides nothing, since its colours are multiplied already
    const Rectangle& uv = pixels.Uv;
    int first = Begin(pixels.Texture);
    Add(corners[0], {uv.X, uv.Top()}, color);
    Add(corners[1], {uv.Right(), uv.Top()}, color);
    Add(corners[2], {uv.Right(), uv.Y}, color);
    Add(corners[3], {uv.X, uv.Y}, color);
    AddQuad(first);
}

// The part of the pixels is given as fractions from their lower left corner.
void DrawList::Part(const AtlasSlot& pixels, const Rectangle& area, const Rectangle& uv, const Color& lower,
                    const Color& upper)
{
    Vector2 corners[4];
    const Vector2 parts[4] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    for (int i = 0; i < 4; i++)
        if (!ToPixels(area.At(parts[i]), corners[i]))
            return;
    if (_isUpright)
        for (Vector2& corner : corners)
            corner = {std::round(corner.X), std::round(corner.Y)};

    SDL_Color colors[2] = {Premultiplied(lower), Premultiplied(upper)};
    int first = Begin(pixels.Texture);
    for (int i = 0; i < 4; i++) {
        Vector2 place = uv.At(parts[i]);
        Add(corners[i], pixels.Uv.At({place.X, 1 - place.Y}), colors[i / 2]);
    }
    AddQuad(first);
}

AtlasSlot DrawList::PixelsOf(const Picture& picture, float height)
{
    return picture.Pixels(_atlas, height, true);
}

// --- Shapes

void DrawList::Fill(const Rectangle& area, const Color& lower, const Color& upper)
{
    if (AppearsAt(area) && !area.IsEmpty())
        Part(_atlas.White(), area, {0.5f, 0.5f, 0, 0}, lower, upper);
}

void DrawList::FillRounded(const Rectangle& area, float radius, const Color& color)
{
    static const PicturePtr disc = Picture::FromSvg("<svg xmlns='http://www.w3.org/2000/svg' width='64' height='64'>"
                                                    "<circle cx='32' cy='32' r='32' fill='#fff'/></svg>",
                                                    {64, 64});
    radius = std::min({radius, area.Width / 2, area.Height / 2});
    if (radius * _scale < 0.5f)
        return Fill(area, color);
    if (!AppearsAt(area))
        return;
    // Half of the disc at each end, and its middle stretched between.
    AtlasSlot pixels = disc->Pixels(_atlas, 2 * radius * _scale, !_isUpright);
    Sliced(pixels, area, {radius, radius, radius, radius}, {2 * radius, 2 * radius}, color);
}

void DrawList::Sliced(const AtlasSlot& pixels, const Rectangle& area, const PictureBorder& border, Vector2 size,
                      const Color& tint)
{
    // A border wider than the area shrinks with it.
    float shrinkX = std::min(1.0f, area.Width / std::max(border.Left + border.Right, 0.001f));
    float shrinkY = std::min(1.0f, area.Height / std::max(border.Lower + border.Upper, 0.001f));
    const float xs[4] = {area.X, area.X + border.Left * shrinkX, area.Right() - border.Right * shrinkX, area.Right()};
    const float ys[4] = {area.Y, area.Y + border.Lower * shrinkY, area.Top() - border.Upper * shrinkY, area.Top()};
    const float us[4] = {0, border.Left / size.X, 1 - border.Right / size.X, 1};
    const float vs[4] = {0, border.Lower / size.Y, 1 - border.Upper / size.Y, 1};
    for (int y = 0; y < 3; y++)
        for (int x = 0; x < 3; x++)
            if (xs[x + 1] > xs[x] && ys[y + 1] > ys[y])
                Part(pixels, Rectangle::Between({xs[x], ys[y]}, {xs[x + 1], ys[y + 1]}),
                     Rectangle::Between({us[x], vs[y]}, {us[x + 1], vs[y + 1]}), tint, tint);
}

// Both edges fade out within one pixel.
void DrawList::Band(std::span<const BandPoint> points)
{
    if (points.size() < 2 || _clips.back().IsEmpty())
        return;
    const AtlasSlot& white = _atlas.White();
    Vector2 uv = white.Uv.Center();
    int first = Begin(white.Texture);
    for (const BandPoint& point : points) {
        Vector2 across = point.Other - point.One;
        float width = Magnitude(across);
        Vector2 edge = width > 0.01f ? across * (0.5f / width) : Vector2{};
        // A band thinner than a pixel is drawn one pixel wide, and paler.
        Vector2 inner = width > 1 ? edge : across / 2;
        SDL_Color color = Premultiplied(point.Tint.Faded(std::min(width, 1.0f)));
        Add(point.One - edge, uv, {0, 0, 0, 0});
        Add(point.One + inner, uv, color);
        Add(point.Other - inner, uv, color);
        Add(point.Other + edge, uv, {0, 0, 0, 0});
    }
    for (int i = 0; i + 1 < int(points.size()); i++)
        for (int lane = 0; lane < 3; lane++) {
            int a = first + i * 4 + lane;
            _indices.insert(_indices.end(), {a, a + 1, a + 5, a, a + 5, a + 4});
        }
}

void DrawList::DrawLine(Vector2 from, Vector2 to, float width, const Color& start, const Color& end)
{
    Vector2 along = Normalized(to - from);
    Vector2 across = Vector2{-along.Y, along.X} * (width / 2);
    BandPoint points[2] = {{{}, {}, start}, {{}, {}, end}};
    if (ToPixels(from - across, points[0].One) && ToPixels(from + across, points[0].Other) &&
        ToPixels(to - across, points[1].One) && ToPixels(to + across, points[1].Other))
        Band(points);
}

void DrawList::DrawRing(Vector2 center, float radius, float width, const Color& color)
{
    if (!AppearsAt(Rectangle::Around(center, {2 * radius, 2 * radius})))
        return;
    int corners = std::clamp(int(std::sqrt(radius * _scale) * 5), 12, 96);
    _band.clear();
    for (int i = 0; i <= corners; i++) {
        float angle = 2 * Pi * float(i) / float(corners);
        Vector2 direction{std::cos(angle), std::sin(angle)};
        BandPoint& point = _band.emplace_back(Vector2{}, Vector2{}, color);
        if (!ToPixels(center + direction * (radius - width), point.One) ||
            !ToPixels(center + direction * radius, point.Other))
            return;
    }
    Band(_band);
}

void DrawList::FillDisc(Vector2 center, float radius, const Color& color)
{
    FillRounded(Rectangle::Around(center, {2 * radius, 2 * radius}), radius, color);
}

// --- Pictures and texts

void DrawList::Draw(const Picture& picture, const Rectangle& area, const Color& tint)
{
    if (!AppearsAt(area))
        return;
    if (!picture.Border().IsNone()) {
        AtlasSlot pixels = picture.Pixels(_atlas, picture.Size().Y * _scale, !_isUpright);
        return Sliced(pixels, area, picture.Border(), picture.Size(), tint);
    }
    DrawPart(picture, area, {0, 0}, {1, 1}, tint);
}

void DrawList::DrawPart(const Picture& picture, const Rectangle& area, Vector2 lower, Vector2 upper, const Color& tint)
{
    if (lower.X >= upper.X || lower.Y >= upper.Y || !AppearsAt(area))
        return;
    float height = std::max(area.Height, area.Width * picture.Size().Y / picture.Size().X);
    AtlasSlot pixels = picture.Pixels(_atlas, height * _scale, !_isUpright);
    Part(pixels, Rectangle::Between(area.At(lower), area.At(upper)), Rectangle::Between(lower, upper), tint, tint);
}

void DrawList::DrawPie(const Picture* picture, const Rectangle& area, float share, const Color& tint)
{
    if (share >= 1 && picture)
        return DrawPart(*picture, area, {0, 0}, {1, 1}, tint);
    if (share <= 0 || !AppearsAt(area))
        return;
    // Through the corners of the rectangle that the hand has passed, to where it points now.
    constexpr float cornerShares[] = {0.125f, 0.375f, 0.625f, 0.875f};
    constexpr Vector2 corners[] = {{1, 1}, {1, 0}, {0, 0}, {0, 1}};
    std::array<DrawVertex, 64> vertices;
    int count = 0;
    auto add = [&](Vector2 part) { vertices[count++] = {area.At(part), part, tint}; };
    share = std::min(share, 1.0f);
    add({0.5f, 0.5f});
    if (picture) {
        add({0.5f, 1});
        for (int i = 0; i < 4 && cornerShares[i] < share; i++)
            add(corners[i]);
        add(HandOnEdge(share));
    } else {
        int steps = std::max(1, int(share * 60));
        for (int i = 0; i <= steps; i++)
            add(HandOnDisc(share * float(i) / float(steps)));
    }
    std::array<int, 3 * 64> indices;
    int used = 0;
    for (int i = 1; i + 1 < count; i++)
        for (int corner : {0, i, i + 1})
            indices[used++] = corner;
    Triangles(picture, std::span(vertices).first(count), std::span(indices).first(used));
}

void DrawList::Draw(const TextLayout& text, Vector2 upperLeft, const Color& tint)
{
    if (!AppearsAt(text.Area().Moved(upperLeft)))
        return;
    for (const TextLayout::Run& run : text.Runs()) {
        Rectangle area = run.Area.Moved(upperLeft);
        if (run.Sprite) {
            DrawPart(*run.Sprite, area, {0, 0}, {1, 1}, tint);
            continue;
        }
        const int wanted = std::max(4, int(std::lround(run.Size * _scale)));
        const bool isExact = _isUpright && wanted <= LargestLetters; // a letter's pixel is one of the screen
        const int pixelSize = isExact ? wanted : SharedLetterSize(wanted);
        if (run.PixelSize != pixelSize || !_atlas.Use(run.Pixels)) {
            run.Pixels = _fonts.Pixels(_atlas, run.Text, pixelSize, run.Bold);
            run.PixelSize = pixelSize;
        }
        Color color =
            run.HasOwnColor ? Color{run.Color.R, run.Color.G, run.Color.B, run.Color.A * tint.A} : run.Color * tint;
        if (!isExact) {
            area.Width = float(run.Pixels.Width) * run.Size / float(pixelSize);
            area.Height = float(run.Pixels.Height) * run.Size / float(pixelSize);
            area.Y = upperLeft.Y + run.Area.Top() - area.Height;
            Part(run.Pixels, area, {0, 0, 1, 1}, color, color);
            continue;
        }
        Vector2 corner;
        ToPixels({area.X, area.Top()}, corner);
        corner = {std::round(corner.X), std::round(corner.Y)};
        float width = float(run.Pixels.Width), height = float(run.Pixels.Height);
        Quad(run.Pixels,
             {{corner.X, corner.Y - height},
              {corner.X + width, corner.Y - height},
              {corner.X + width, corner.Y},
              corner},
             color);
    }
}

void DrawList::Triangles(const Picture* picture, std::span<const DrawVertex> vertices, std::span<const int> indices)
{
    if (vertices.empty() || _clips.back().IsEmpty())
        return;
    AtlasSlot pixels = _atlas.White();
    if (picture) {
        // As large as the widest triangle shows it: its height in units by that of its part of the picture.
        Vector2 lower = vertices[0].Position, upper = lower, uvLower = vertices[0].Uv, uvUpper = uvLower;
        for (const DrawVertex& vertex : vertices) {
            lower = {std::min(lower.X, vertex.Position.X), std::min(lower.Y, vertex.Position.Y)};
            upper = {std::max(upper.X, vertex.Position.X), std::max(upper.Y, vertex.Position.Y)};
            uvLower = {std::min(uvLower.X, vertex.Uv.X), std::min(uvLower.Y, vertex.Uv.Y)};
            uvUpper = {std::max(uvUpper.X, vertex.Uv.X), std::max(uvUpper.Y, vertex.Uv.Y)};
        }
        float height = (upper.Y - lower.Y) / std::max(uvUpper.Y - uvLower.Y, 0.01f);
        pixels = picture->Pixels(_atlas, height * _scale, !_isUpright);
    } else {
        pixels.Uv = {pixels.Uv.Center().X, pixels.Uv.Center().Y, 0, 0};
    }
    int first = Begin(pixels.Texture);
    std::size_t firstVertex = _vertices.size();
    for (const DrawVertex& vertex : vertices) {
        Vector2 place;
        if (!ToPixels(vertex.Position, place)) {
            _vertices.resize(firstVertex);
            return;
        }
        Add(place, pixels.Uv.At({vertex.Uv.X, 1 - vertex.Uv.Y}), Premultiplied(vertex.Tint));
    }
    for (int index : indices)
        _indices.push_back(first + index);
}

void DrawList::Draw(const Mesh& mesh, int part, const Material& material, const Matrix4& toPixels, float pixelsPerUnit)
{
    AtlasSlot pixels = material.Picture ? PixelsOf(*material.Picture, pixelsPerUnit) : _atlas.White();
    int first = Begin(pixels.Texture);
    std::size_t firstVertex = _vertices.size();
    const auto& m = toPixels.M;
    for (const MeshVertex& vertex : mesh.Vertices) {
        Vector3 place = toPixels.Point(vertex.Position);
        float depth = m[3][0] * vertex.Position.X + m[3][1] * vertex.Position.Y + m[3][2] * vertex.Position.Z + m[3][3];
        if (depth <= 0) {
            _vertices.resize(firstVertex); // reaches behind the camera
            return;
        }
        Vector2 uv = material.Picture ? pixels.Uv.At({vertex.Uv.X, 1 - vertex.Uv.Y}) : pixels.Uv.Center();
        Add(place.Flat() / depth, uv, Premultiplied(vertex.Tint * material.Tint));
    }
    for (int index : mesh.Parts[part])
        _indices.push_back(first + index);
}

void DrawList::Repeat(const DrawList& other, Vector2 middle, float scale, float opacity)
{
    const auto pale = [opacity](Uint8 value) { return static_cast<Uint8>(static_cast<float>(value) * opacity); };
    const Vector2 center{middle.X, _windowSize.Y - middle.Y}; // vertices count from the top
    for (std::size_t i = 0; i < other._batches.size(); i++) {
        const Batch& batch = other._batches[i];
        const bool isLast = i + 1 == other._batches.size();
        const int endVertex = isLast ? int(other._vertices.size()) : other._batches[i + 1].FirstVertex;
        const int endIndex = isLast ? int(other._indices.size()) : other._batches[i + 1].FirstIndex;
        _clips.push_back(batch.Clip);
        const int first = Begin(batch.Texture);
        _clips.pop_back();
        for (int v = batch.FirstVertex; v < endVertex; v++) {
            SDL_Vertex vertex = other._vertices[v];
            vertex.position.x = center.X + (vertex.position.x - center.X) * scale;
            vertex.position.y = center.Y + (vertex.position.y - center.Y) * scale;
            vertex.color = {pale(vertex.color.r), pale(vertex.color.g), pale(vertex.color.b), pale(vertex.color.a)};
            _vertices.push_back(vertex);
        }
        for (int index = batch.FirstIndex; index < endIndex; index++)
            _indices.push_back(other._indices[index] + first);
    }
}
