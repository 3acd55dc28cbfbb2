#include "DriverTime.h"

#include <SDL_render.h>

#include <ctime>
#include <dlfcn.h>

namespace
{
double milliseconds = 0;
double textureMegabytes = 0;

struct Measured {
    ~Measured() { milliseconds += ThreadMilliseconds() - Began; }
    const double Began = ThreadMilliseconds();
};

// SDL's own function of the same name as ours.
template <class Function>
Function* Original(Function&, const char* name)
{
    return reinterpret_cast<Function*>(dlsym(RTLD_NEXT, name));
}

double Megabytes(SDL_Texture* texture)
{
    int width = 0, height = 0;
    SDL_QueryTexture(texture, nullptr, nullptr, &width, &height);
    return double(width) * height * 4 / (1024 * 1024);
}
} // namespace

double DriverTime::Milliseconds()
{
    return milliseconds;
}
double DriverTime::TextureMegabytes()
{
    return textureMegabytes;
}

double ThreadMilliseconds()
{
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1000 + double(time.tv_nsec) / 1000000;
}

SDL_Texture* SDL_CreateTexture(SDL_Renderer* renderer, Uint32 format, int access, int width, int height)
{
    static const auto original = Original(SDL_CreateTexture, "SDL_CreateTexture");
    const Measured measured;
    SDL_Texture* texture = original(renderer, format, access, width, height);
    textureMegabytes += Megabytes(texture);
    return texture;
}

void SDL_DestroyTexture(SDL_Texture* texture)
{
    static const auto original = Original(SDL_DestroyTexture, "SDL_DestroyTexture");
    const Measured measured;
    textureMegabytes -= Megabytes(texture);
    original(texture);
}

int SDL_UpdateTexture(SDL_Texture* texture, const SDL_Rect* area, const void* pixels, int pitch)
{
    static const auto original = Original(SDL_UpdateTexture, "SDL_UpdateTexture");
    const Measured measured;
    return original(texture, area, pixels, pitch);
}

// Nothing is filled: without a graphics card that takes far longer than all the rest.
int SDL_RenderClear(SDL_Renderer*)
{
    return 0;
}
int SDL_RenderGeometry(SDL_Renderer*, SDL_Texture*, const SDL_Vertex*, int, const int*, int)
{
    return 0;
}
void SDL_RenderPresent(SDL_Renderer*) {}
