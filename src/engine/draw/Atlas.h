#pragma once
#include "engine/draw/AtlasSlot.h"
#include "engine/draw/PictureWorker.h"
#include <chrono>
#include <functional>
#include <vector>

struct SDL_Rect;
struct SDL_Renderer;
struct SDL_Texture;

// Many small pictures on few textures, so that most of a frame is drawn in a few calls.
// A page that no frame has shown for a while is cleared for new pictures, and goes when it is one of many; whoever
// wants the old ones adds them again.
class Atlas
{
public:
    using Time = std::chrono::steady_clock;

    explicit Atlas(SDL_Renderer* renderer);
    ~Atlas();
    Atlas(const Atlas&) = delete;

    AtlasSlot Add(const PixelImage& image); // cut where it is larger than the device takes
    bool Use(const AtlasSlot& slot);        // false: gone, add it again
    // Whether a picture of that size fits in quickly. If not, there is a new page for it by the next frame.
    bool HasRoom(int width, int height);
    void NextFrame(Time::time_point now = Time::now());
    // New pictures get a small part of each frame. When it is used up, those that can't be seen yet come later.
    bool HasTime() const { return _drawingTime < MostDrawingTime; }
    PixelImage DrawNow(const std::function<PixelImage()>& draw); // which takes of that time
    // Much was added in this frame: who has something to show already waits for the next one.
    bool IsBusy() const { return _addedPixels > BusyPixels; }
    bool HasNewPictures() const { return _addedPixels > 0; } // in this frame
    void Clear(); // when the device has lost its textures: all slots are gone

    int PageCount() const;
    PictureWorker Worker;                             // draws what would hold a frame up
    const AtlasSlot& White() const { return _white; } // one opaque pixel, for plain colours
    const AtlasSlot& Empty() const { return _empty; } // in place of what is still to come

private:
    struct Page;
    Page& NewPage(int width, int height);
    void Upload(SDL_Texture* texture, const SDL_Rect& place, const PixelImage& image);
    void DropUnusedPages();

    static constexpr int PageSize = 2048; // every device has these
    static constexpr int BusyPixels = 512 * 512;
    static constexpr Time::duration MostDrawingTime = std::chrono::milliseconds(1); // in a frame

    SDL_Renderer* _renderer;
    int _largest = PageSize; // width and height of a page
    std::vector<Page> _pages;
    AtlasSlot _white;
    AtlasSlot _empty;
    std::uint64_t _frame = 1000;
    Time::time_point _frameStarted;
    Time::duration _time{}; // in which frames were drawn
    Time::duration _drawingTime{};
    int _addedPixels = 0;
    std::vector<std::uint32_t> _framed; // the picture that is being added; kept for the next one
};
