#pragma once
#include "engine/draw/PixelImage.h"
#include "engine/math/Color.h"
#include "engine/math/Vector2.h"
#include <future>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class Atlas;
struct AtlasSlot;
class Picture;
// Pictures are shared and never change; an empty pointer is "no picture".
using PicturePtr = std::shared_ptr<const Picture>;

// How far the edges reach inwards that keep their shape when a picture is stretched, in its own pixels.
struct PictureBorder {
    float Left = 0;
    float Right = 0;
    float Lower = 0;
    float Upper = 0;
    constexpr bool IsNone() const { return Left + Right + Lower + Upper == 0; }
};

struct PictureDetails {
    PictureBorder Border;
    PicturePtr PlayerMask; // white where the player's colour goes
    PicturePtr TeamMask;   // white where the team's colour goes
};

// Something to draw that stays sharp at any size: an SVG is drawn to pixels when a size is first asked for, and kept.
class Picture
{
public:
    // The size in pixels is what the picture measures when nothing else is said. Without one it is drawn to find out,
    // which takes a while, and throws when the text is no picture.
    static PicturePtr FromSvg(std::string svg, Vector2 size, PictureDetails details = {});
    static PicturePtr FromPixels(PixelImage pixels, PictureDetails details = {});
    // The picture with a mask drawn over it in a colour; masks are white where the colour shall be full.
    static PicturePtr Tinted(PicturePtr base, PicturePtr mask, const Color& color);
    // With a rim in a colour around what it shows. The picture grows by it, to all sides.
    static PicturePtr Outlined(PicturePtr base, const Color& color);

    ~Picture();
    Vector2 Size() const { return _size; }
    const PictureBorder& Border() const { return _details.Border; }
    const PictureDetails& Details() const { return _details; }

    // Opacity, 0 to 1, at fractions of the width and height from the lower left corner.
    float OpacityAt(Vector2 fraction) const;

    // Its pixels at the wanted height, for the drawing itself. Coarse: one size serves up to the double, as for
    // things in the world that come nearer all the time.
    // They are drawn beside the game: until they are there, the frame gets those of another size. Small ones are there
    // at once, unless the frame has no time left for them: then it shows nothing in their place.
    AtlasSlot Pixels(Atlas& atlas, float wantedHeight, bool coarse) const;

private:
    class Source;
    struct Level;
    Picture(std::shared_ptr<const Source> source, PictureDetails details);
    Level& FindLevel(float wantedHeight, bool coarse) const; // without a slot if it is a new one
    int WidthAt(int height) const;
    bool HasCome() const;
    void TakeEarlierSize(Atlas& atlas, int height) const;
    // None while it is still being drawn, or has to wait for room and may.
    std::optional<PixelImage> TryDraw(Atlas& atlas, int height, bool mayWait) const;

    std::shared_ptr<const Source> _source; // also held by what is being drawn
    Vector2 _size;
    PictureDetails _details;
    mutable std::vector<Level> _levels;
    mutable std::future<PixelImage> _coming; // the one that is drawn beside the game
    mutable int _comingHeight = 0;
    mutable PixelImage _opacity; // small, made when first asked for
};
