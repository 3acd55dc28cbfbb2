#pragma once
#include "hosting/Settings.h"

#include <memory>

// All services on one port and one thread: calls over HTTPS, matches over WebSockets.
class Server final
{
public:
    explicit Server(const ServiceSettings& settings); // listens from now on; throws when it can't
    ~Server();

    void Run();  // until it is stopped
    void Stop(); // from any thread
    unsigned short Port() const;

private:
    struct Parts;
    std::unique_ptr<Parts> _parts;
};
