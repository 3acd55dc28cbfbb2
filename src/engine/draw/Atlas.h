#pragma once
#include "engine/draw/PictureWorker.h"
#include "engine/math/Rectangle.h"
#include <vector>

struct SDL_Renderer;
struct SDL_Texture;

// Where pixels lie on the pages of an atlas. Stays readable until the page is used anew.
struct AtlasSlot {
    SDL_Texture* Texture = nullptr;
    Rectangle Uv;  // of the texture, 0 to 1, rows from the top
    int Width = 0; // in pixels
    int Height = 0;
    int Page = -1;
    std::uint64_t Stamp = 0;
};

// Many small pictures on few textures, so that most of a frame is drawn in a few calls.
// A page that no frame has shown for a while is cleared for new pictures; whoever wants the old ones adds them again.
class Atlas
{
public:
    explicit Atlas(SDL_Renderer* renderer);
    ~Atlas();
    Atlas(const Atlas&) = delete;

    AtlasSlot Add(const PixelImage& image); // cut where it is larger than the device takes
    bool Use(const AtlasSlot& slot);        // false: gone, add it again
    // Whether a picture of that size fits in quickly. If not, there is a new page for it by the next frame.
    bool HasRoom(int width, int height);
    void NextFrame();
    // Much was added in this frame: who has something to show already waits for the next one.
    bool IsBusy() const { return _addedPixels > BusyPixels; }
    void Clear(); // when the device has lost its textures: all slots are gone

    int PageCount() const;
    PictureWorker Worker;                             // draws what would hold a frame up
    const AtlasSlot& White() const { return _white; } // one opaque pixel, for plain colours

private:
    struct Page;
    Page& NewPage(int width, int height);

    static constexpr int PageSize = 2048; // every device has these
    static constexpr int BusyPixels = 512 * 512;

    SDL_Renderer* _renderer;
    int _largest = PageSize; // width and height of a page
    std::vector<Page> _pages;
    AtlasSlot _white;
    std::uint64_t _frame = 1000;
    int _addedPixels = 0;
    std::vector<std::uint32_t> _framed; // the picture that is being added; kept for the next one
};
