#pragma once
#include "online/connection/IConnection.h"
#include "online/services/ServicePlace.h"

#include <functional>
#include <memory>
#include <unordered_map>

struct ServicePlace {
    std::string Host = "localhost";
    unsigned short Port = ServicePort;
    bool operator==(const ServicePlace&) const = default;
};
ServicePlace ReadServicePlace(const std::string& text); // "host:port"

struct ServiceAddress {
    std::vector<ServicePlace> Places{{}};                               // the next one serves when one does not answer
    std::string Certificate = ServicesFolder() + "/" + CertificateName; // trusted besides the system's authorities
};
// As set by GAME_SERVICES_CERTIFICATE and GAME_SERVICES_ADDRESS: "host:port", or several with commas between them. An
// online environment can have addresses of its own, such as GAME_SERVICES_ADDRESS_STAGING.
ServiceAddress ServiceAddressOfThisGame(const std::string& environment = {});

struct ServiceHttpReply {
    int Status = 0; // 0: it was not reached, and the body says why
    std::string Body;
};

// The one thread on which the game talks to its online services, and the only place that knows sockets. Whoever serves
// them has to show a certificate that is trusted, for the very name that was called. Answers come in Deliver.
class ServiceThread final
{
public:
    using OnReply = std::function<void(ServiceHttpReply)>;

    explicit ServiceThread(ServiceAddress address);
    ~ServiceThread(); // forgets who waits for an answer
    ServiceThread(const ServiceThread&) = delete;

    // At any place, or at the one that is named ("host:port").
    void Post(const std::string& call, const std::string& token, std::string body, OnReply onReply,
              const std::string& place = "");
    std::unique_ptr<IConnection> Connect(const std::string& allocationId, const std::string& token,
                                         const std::string& place = "");
    void Deliver(); // once a frame, on the main thread

private:
    using Ticket = std::uint64_t;
    struct Parts;

    // Who waits for an answer is known to the main thread alone.
    std::unordered_map<Ticket, OnReply> _waiting;
    Ticket _lastTicket = 0;
    std::unique_ptr<Parts> _parts;
};
