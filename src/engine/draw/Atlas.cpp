/*
 * Packs pictures onto shared textures, in shelves from the top of each page down, and gives out
 * slots that name a page by index and stamp. Add takes the first page with room; otherwise NewPage
 * clears one that is long unused or creates another. A slot has to go through Use in each frame
 * that shows it: that keeps its page, and false means the picture must be added again. NextFrame
 * has to run once a frame, since the age of pages and the limits on new pictures are counted from
 * it.
 */
#include "engine/draw/Atlas.h"
#include <SDL_render.h>
#include <algorithm>
#include <cstring>
#include <stdexcept>
#include <utility>

namespace
{
constexpr int Margin = 1; // copies of the edge pixels, so that smooth scaling takes nothing from the neighbours
constexpr int FramesUntilReuse = 120;
constexpr int LargePixels = 512 * 512;
constexpr std::size_t UsualPages = 8; // with more of them, what is out of sight makes room at once
constexpr int KeptPages = 4;
constexpr std::chrono::seconds UntilDropped(10);
// Clear does not reset it, so an old slot matches no page made later, even at the same index.
std::uint64_t lastStamp = 0; // never the same for two pages, of whichever atlas

SDL_BlendMode PremultipliedBlend()
{
    // For colours already multiplied by their alpha: source + target * (1 - source alpha). Half
    // covered white, stored as 0.5, gives 0.5 over black.
    return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                      SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

// As it lies in memory, and its margin apart: to put both together first takes milliseconds for a whole screen.
void UploadLarge(SDL_Texture* texture, const SDL_Rect& place, const PixelImage& image)
{
    const auto copy = [&](int column, int row, int width, int height) { // the margin lies outside the picture
        const SDL_Rect to{place.x + Margin + column, place.y + Margin + row, width, height};
        // Clamping leads the margin to the nearest edge pixel: column -1 reads column 0, column
        // Width reads Width - 1. The row length passed below stays that of the whole image, even
        // for a strip one pixel wide.
        const std::size_t from = std::size_t(std::clamp(row, 0, image.Height - 1)) * image.Width +
                                 std::size_t(std::clamp(column, 0, image.Width - 1));
        SDL_UpdateTexture(texture, &to, &image.Pixels[from], image.Width * 4);
    };
    copy(0, 0, image.Width, image.Height);
    for (const int row : {-1, image.Height})
        copy(0, row, image.Width, 1);
    for (const int column : {-1, image.Width}) {
        copy(column, 0, 1, image.Height);
        for (const int row : {-1, image.Height})
            copy(column, row, 1, 1);
    }
}
} // namespace

struct Atlas::Page {
    struct Shelf {
        int Y;
        int Height;
        int Used; // along x
    };
    SDL_Texture* Texture; // none: it was dropped, and its place is free
    int Width;
    int Height;
    std::vector<Shelf> Shelves;
    std::uint64_t Stamp;
    std::uint64_t LastUse;
    Time::duration UsedAt;

    // The shelf with the least waste, or a new one; none when the page is full.
    Shelf* Find(int width, int height)
    {
        Shelf* best = nullptr;
        for (Shelf& shelf : Shelves)
            if (shelf.Height >= height && shelf.Used + width <= Width && (!best || shelf.Height < best->Height))
                best = &shelf;
        int top = Shelves.empty() ? 0 : Shelves.back().Y + Shelves.back().Height;
        bool hasRoom = top + height <= Height && width <= Width;
        // A shelf may be too high by a quarter and 2 pixels; a worse one is taken only when no new
        // shelf fits. For height 20 the limit is 27, so a shelf of 32 is passed over while there
        // is room below.
        if (best && (best->Height <= height + height / 4 + 2 || !hasRoom))
            return best;
        if (!hasRoom)
            return nullptr;
        // Rounded up to a multiple of 8, so that similar heights share a shelf: 20 gives 24. At
        // the bottom of the page it is cut to what is left.
        int shelfHeight = std::min((height + 7) / 8 * 8, Height - top);
        return &Shelves.emplace_back(top, shelfHeight, 0);
    }
};

Atlas::Atlas(SDL_Renderer* renderer) : _renderer(renderer)
{
    SDL_RendererInfo device{};
    if (SDL_GetRendererInfo(renderer, &device) == 0)
        _largest = std::max(_largest, std::min(device.max_texture_width, device.max_texture_height));
    Clear();
}

Atlas::~Atlas()
{
    for (Page& page : _pages)
        SDL_DestroyTexture(page.Texture);
}

void Atlas::Clear()
{
    for (Page& page : _pages)
        SDL_DestroyTexture(page.Texture);
    _pages.clear();
    PixelImage white(2, 2);
    std::ranges::fill(white.Pixels, 0xffffffffu);
    // As the first picture in an empty list it creates page 0, which is neither reused nor
    // dropped, so this slot holds until the next Clear.
    _white = Add(white);
    _empty = Add(PixelImage(2, 2));
}

void Atlas::NextFrame(Time::time_point now)
{
    // A pause counts as one second at most, so coming back after a minute doesn't make all pages
    // look unused.
    _time += std::min<Time::duration>(now - std::exchange(_frameStarted, now), std::chrono::seconds(1));
    _frame++;
    _addedPixels = 0;
    _drawingTime = {};
    DropUnusedPages();
}

// The first page has the plain colours.
void Atlas::DropUnusedPages()
{
    int count = PageCount();
    for (std::size_t i = 1; i < _pages.size() && count > KeptPages; i++)
        if (Page& page = _pages[i]; page.Texture && page.UsedAt + UntilDropped < _time) {
            SDL_DestroyTexture(page.Texture);
            // The entry stays, because slots hold indices. Its size becomes 0, so nothing fits
            // until NewPage gives it a texture, and the new stamp ends its old slots.
            page = {.Stamp = ++lastStamp};
            count--;
        }
}

Atlas::Page& Atlas::NewPage(int width, int height)
{
    const int unusedFrames = std::size_t(PageCount()) < UsualPages ? FramesUntilReuse : 2;
    // The first page is never cleared: plain colours are on it.
    for (std::size_t i = 1; i < _pages.size(); i++) {
        Page& page = _pages[i];
        // With a limit of 2, a page last used in frame 1000 is free from frame 1003 on, so what
        // was shown in this frame or the last is not overwritten.
        if (page.LastUse + unusedFrames < _frame && page.Width >= width && page.Height >= height) {
            page.Shelves.clear();
            page.Stamp = ++lastStamp;
            return page;
        }
    }
    // Above half a page, the page is just as high as the picture: 1100 gives 1100, but 1000 gives
    // 2048.
    int pageWidth = std::max(width, PageSize), pageHeight = height > PageSize / 2 ? height : PageSize;
    SDL_Texture* texture =
        SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, pageWidth, pageHeight);
    if (!texture)
        throw std::runtime_error(std::string("no room for pictures: ") + SDL_GetError());
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    if (SDL_SetTextureBlendMode(texture, PremultipliedBlend()) != 0)
        SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND); // software drawing knows no other; edges get darker
    const auto free = std::ranges::find(_pages, nullptr, &Page::Texture);
    Page& page = free == _pages.end() ? _pages.emplace_back() : *free;
    return page = {texture, pageWidth, pageHeight, {}, ++lastStamp, _frame, _time};
}

bool Atlas::HasRoom(int width, int height)
{
    // Add cuts to the same limit, so an oversized picture asks for the largest page here too.
    width = std::min(width + 2 * Margin, _largest), height = std::min(height + 2 * Margin, _largest);
    for (Page& page : _pages)
        if (page.Find(width, height))
            return true;
    NewPage(width, height);
    return false;
}

void Atlas::Upload(SDL_Texture* texture, const SDL_Rect& place, const PixelImage& image)
{
    _framed.resize(std::size_t(place.w) * place.h);
    for (int y = 0; y < place.h; y++) {
        // A picture of 10 by 10 fills 12 by 12: rows 0 and 1 both come from its row 0, rows 10 and
        // 11 from its row 9.
        const std::uint32_t* from =
            &image.Pixels[std::size_t(std::clamp(y - Margin, 0, image.Height - 1)) * image.Width];
        std::uint32_t* to = &_framed[std::size_t(y) * place.w];
        std::memcpy(to + Margin, from, std::size_t(image.Width) * 4);
        to[0] = from[0];
        to[place.w - 1] = from[image.Width - 1];
    }
    SDL_UpdateTexture(texture, &place, _framed.data(), place.w * 4);
}

AtlasSlot Atlas::Add(const PixelImage& image)
{
    const int room = _largest - 2 * Margin;
    // Keeps the top left part. That part fits, so Add calls itself just once, and the slot has the
    // cut size.
    if (image.Width > room || image.Height > room) {
        PixelImage part(std::min(image.Width, room), std::min(image.Height, room));
        for (int y = 0; y < part.Height; y++)
            std::copy_n(&image.Pixels[std::size_t(y) * image.Width], part.Width, &part.At(0, y));
        return Add(part);
    }
    int width = image.Width + 2 * Margin, height = image.Height + 2 * Margin;
    Page* page = nullptr;
    Page::Shelf* shelf = nullptr;
    for (Page& candidate : _pages)
        if ((shelf = candidate.Find(width, height))) {
            page = &candidate;
            break;
        }
    if (!page) {
        page = &NewPage(width, height);
        // Finds a shelf for certain: the page has none yet and is at least this large.
        shelf = page->Find(width, height);
    }

    SDL_Rect place{shelf->Used, shelf->Y, width, height};
    if (width * height < LargePixels)
        Upload(page->Texture, place, image);
    else
        UploadLarge(page->Texture, place, image);
    shelf->Used += width;
    page->LastUse = _frame;
    page->UsedAt = _time;
    _addedPixels += width * height;

    // Leaves the margin out: the white picture, 2 by 2 in the corner of a 2048 page, starts at
    // 1/2048 and is 2/2048 wide.
    Rectangle uv{float(place.x + Margin) / float(page->Width), float(place.y + Margin) / float(page->Height),
                 float(image.Width) / float(page->Width), float(image.Height) / float(page->Height)};
    return {page->Texture, uv, image.Width, image.Height, int(page - _pages.data()), page->Stamp};
}

PixelImage Atlas::DrawNow(const std::function<PixelImage()>& draw)
{
    const auto started = Time::now();
    PixelImage image = draw();
    _drawingTime += Time::now() - started;
    return image;
}

int Atlas::PageCount() const
{
    return int(std::ranges::count_if(_pages, [](const Page& page) { return page.Texture != nullptr; }));
}

bool Atlas::Use(const AtlasSlot& slot)
{
    if (slot.Page < 0 || slot.Page >= int(_pages.size()) || _pages[slot.Page].Stamp != slot.Stamp)
        return false;
    // LastUse holds off reuse in NewPage, UsedAt holds off DropUnusedPages.
    _pages[slot.Page].LastUse = _frame;
    _pages[slot.Page].UsedAt = _time;
    return true;
}
