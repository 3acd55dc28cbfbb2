#include "engine/input/OpenLink.h"
#include "base/Log.h"
#include <SDL_misc.h>

static bool IsWebAddress(const std::string& address)
{
    const bool hasScheme = address.starts_with("https://") || address.starts_with("http://");
    // SDL hands the address to the desktop's own opener as one argument.
    return hasScheme && std::ranges::none_of(address, [](char c) { return static_cast<unsigned char>(c) <= ' '; });
}

bool OpenLink(const std::string& address)
{
    if (!IsWebAddress(address)) {
        Log::Warning("Refused to open a link that is no web address: " + address);
        return false;
    }
    return SDL_OpenURL(address.c_str()) == 0;
}
