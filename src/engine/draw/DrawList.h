#pragma once
#include "engine/draw/Picture.h"
#include "engine/math/Matrix4.h"
#include "engine/math/Rectangle.h"
#include <SDL_render.h>
#include <span>
#include <vector>

class Fonts;
class TextLayout;
struct Material;
struct Mesh;

struct DrawVertex {
    Vector2 Position;
    Vector2 Uv; // fractions of the picture from its lower left corner
    Color Tint;
};

// What a frame shows, in the order in which it is drawn: later things cover earlier ones.
// Everything is given in units of the present transform, whose y points up; at first these are pixels from the lower
// left corner of the window.
class DrawList
{
public:
    DrawList(Atlas& atlas, Fonts& fonts) : _atlas(atlas), _fonts(fonts) {}
    void Clear(Vector2 windowSize); // keeps its memory for the next frame
    Vector2 WindowSize() const { return _windowSize; }
    Color Background = Colors::Black; // under everything

    // From the units of what follows to pixels. May hold a perspective: a camera's matrix times a placement.
    void SetTransform(const Matrix4& toPixels);
    void ResetTransform() { SetTransform({}); }
    float Scale() const { return _scale; } // pixels to a unit, around the origin of the units

    // Nothing is drawn outside until the clip is popped. Clips inside clips cut further.
    void PushClip(const Rectangle& area);
    void PopClip() { _clips.pop_back(); }
    const Rectangle& Clip() const { return _clips.back(); } // in pixels

    // All that follows is multiplied with it: the opacity of a group.
    void SetTint(const Color& tint) { _tint = tint; }
    const Color& Tint() const { return _tint; }

    // --- Shapes
    void Fill(const Rectangle& area, const Color& color) { Fill(area, color, color); }
    void Fill(const Rectangle& area, const Color& lower, const Color& upper);
    void FillRounded(const Rectangle& area, float radius, const Color& color);
    void FillDisc(Vector2 center, float radius, const Color& color);
    void DrawRing(Vector2 center, float radius, float width, const Color& color); // the radius is the outer one
    void DrawLine(Vector2 from, Vector2 to, float width, const Color& color)
    {
        DrawLine(from, to, width, color, color);
    }
    void DrawLine(Vector2 from, Vector2 to, float width, const Color& start, const Color& end);

    // --- Pictures and texts
    // Fills the area; a picture with a border keeps that unstretched.
    void Draw(const Picture& picture, const Rectangle& area, const Color& tint = Colors::White);
    // The part of it between two points given as fractions of its size, at the same part of the area.
    void DrawPart(const Picture& picture, const Rectangle& area, Vector2 lower, Vector2 upper,
                  const Color& tint = Colors::White);
    // As much of it as a clock's hand has passed since twelve, by the share of a full turn. No picture gives a disc.
    void DrawPie(const Picture* picture, const Rectangle& area, float share, const Color& tint = Colors::White);
    void Draw(const TextLayout& text, Vector2 upperLeft, const Color& tint = Colors::White);

    // --- For whoever brings corners of their own
    void Triangles(const Picture* picture, std::span<const DrawVertex> vertices, std::span<const int> indices);
    // One part of a mesh, with the matrix that carries its points to pixels.
    void Draw(const Mesh& mesh, int part, const Material& material, const Matrix4& toPixels, float pixelsPerUnit);
    // In pixels: the corners of the pixels, from the lower left one against the clock.
    // Glowing ones add their light to what is behind them.
    void Quad(const AtlasSlot& pixels, const Vector2 (&corners)[4], const Color& tint, bool isGlowing = false);
    // In pixels: a band between two lines of points, with smooth edges.
    struct BandPoint {
        Vector2 One;
        Vector2 Other;
        Color Tint;
    };
    void Band(std::span<const BandPoint> points);
    // The pixels of a picture that is about so high on the screen.
    AtlasSlot PixelsOf(const Picture& picture, float height);
    Atlas& Pictures() { return _atlas; }

    // What another list shows, scaled around a place in pixels, and paler.
    void Repeat(const DrawList& other, Vector2 middle, float scale, float opacity);

    // --- What was drawn, for the renderer: a batch is one call
    struct Batch {
        SDL_Texture* Texture;
        Rectangle Clip;
        int FirstVertex;
        int FirstIndex;
        bool operator==(const Batch&) const = default;
    };
    const std::vector<SDL_Vertex>& Vertices() const { return _vertices; }
    const std::vector<int>& Indices() const { return _indices; } // counted from the batch's first vertex
    const std::vector<Batch>& Batches() const { return _batches; }
    bool ShowsSameAs(const DrawList& other) const; // to the last bit

private:
    // Room for so many vertices, drawn with this texture; the index of the first one within the batch.
    int Begin(SDL_Texture* texture);
    void Add(Vector2 pixels, Vector2 uv, SDL_Color color);
    void AddQuad(int first);
    SDL_Color Premultiplied(const Color& color) const;
    bool ToPixels(Vector2 point, Vector2& pixels) const; // false: behind the camera
    void Part(const AtlasSlot& pixels, const Rectangle& area, const Rectangle& uv, const Color& lower,
              const Color& upper);
    void Sliced(const AtlasSlot& pixels, const Rectangle& area, const PictureBorder& border, Vector2 size,
                const Color& tint);
    bool AppearsAt(const Rectangle& area) const;

    Atlas& _atlas;
    Fonts& _fonts;
    Vector2 _windowSize;
    Matrix4 _transform;
    bool _isFlat = true;    // without perspective
    bool _isUpright = true; // moves and scales only: texts and edges snap to whole pixels
    float _scale = 1;
    Color _tint;
    std::vector<Rectangle> _clips;
    std::vector<SDL_Vertex> _vertices;
    std::vector<int> _indices;
    std::vector<Batch> _batches;
    std::vector<BandPoint> _band; // room for the shapes
};
