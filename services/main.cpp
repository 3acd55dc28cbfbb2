// The online services: accounts, lobbies and the relay for matches. `serve --help` tells what it understands.
#include "base/Log.h"
#include "base/Text.h"
#include "hosting/server/Server.h"
#include "online/services/ServicePlace.h"

#include <cstdio>
#include <cstring>
#include <exception>
#include <sys/resource.h>

namespace
{
constexpr const char* Help =
    "serve [--port N] [--address A] [--folder F] [limits]\n"
    "  --folder            keeps the certificate and news.json; games on this machine look in the default one\n"
    "  --redis HOST:PORT   where several services share what they know; each of them then needs\n"
    "  --public HOST:PORT  by which games reach it\n"
    "  --sign-ins N        a minute, of one address (20)\n"
    "  --wrong-codes N     a minute, of one player and of one address (10)\n"
    "  --calls N           a second, of one player (10)\n"
    "  --connections N     at once, of one address (200)";

// False: not understood.
bool Read(ServiceSettings& settings, const char* option, const char* value)
{
    const auto is = [option](const char* name) { return std::strcmp(option, name) == 0; };
    if (is("--port"))
        settings.Port = static_cast<unsigned short>(std::atoi(value));
    else if (is("--address"))
        settings.Address = value;
    else if (is("--folder"))
        settings.Folder = value;
    else if (is("--redis"))
        settings.Redis = value;
    else if (is("--public"))
        settings.PublicAddress = value;
    else if (is("--sign-ins"))
        settings.SignInsPerMinute = std::atof(value);
    else if (is("--wrong-codes"))
        settings.WrongCodesPerMinute = std::atof(value);
    else if (is("--calls"))
        settings.CallsPerSecond = std::atof(value);
    else if (is("--connections"))
        settings.ConnectionsPerAddress = std::atoi(value);
    else
        return false;
    return true;
}

void AllowManyConnections()
{
    rlimit limit{};
    if (::getrlimit(RLIMIT_NOFILE, &limit) == 0) {
        limit.rlim_cur = limit.rlim_max;
        ::setrlimit(RLIMIT_NOFILE, &limit);
    }
}
} // namespace

int main(int count, char** arguments)
{
    ServiceSettings settings{.Folder = ServicesFolder(), .Port = ServicePort};
    for (int i = 1; i < count; i += 2) {
        if (i + 1 == count || !Read(settings, arguments[i], arguments[i + 1])) {
            std::puts(Help);
            return std::strcmp(arguments[i], "--help") == 0 ? 0 : 1;
        }
    }
    try {
        Log::ShowAllOnConsole(true);
        AllowManyConnections();
        Server server(settings);
        Log::Information(Format("Serving on port {0}. Games on other machines need this file: {1}/{2}", server.Port(),
                                settings.Folder, CertificateName));
        server.Run();
        return 0;
    } catch (const std::exception& exception) {
        std::fprintf(stderr, "%s\n", exception.what());
        return 1;
    }
}
