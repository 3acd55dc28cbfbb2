#include "party/connection/ServiceAddress.h"

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <sstream>

ServiceAddress ServiceAddressOfThisGame(const std::string& environment)
{
    ServiceAddress address;
    if (const char* certificate = std::getenv("GAME_SERVICES_CERTIFICATE"))
        address.Certificate = certificate;
    std::string variable = "GAME_SERVICES_ADDRESS_" + environment;
    std::ranges::transform(variable, variable.begin(), [](unsigned char letter) { return std::toupper(letter); });
    const char* own = std::getenv(variable.c_str());
    if (const char* named = own ? own : std::getenv("GAME_SERVICES_ADDRESS")) {
        address.Places.clear();
        std::istringstream places(named);
        for (std::string place; std::getline(places, place, ',');)
            address.Places.push_back(ReadServicePlace(place));
    }
    if (address.Places.empty())
        address.Places.emplace_back();
    return address;
}

ServicePlace ReadServicePlace(const std::string& text)
{
    ServicePlace place;
    const std::size_t colon = text.rfind(':');
    place.Host = text.substr(0, colon);
    if (colon != std::string::npos)
        place.Port = static_cast<unsigned short>(std::atoi(text.c_str() + colon + 1));
    return place;
}
