#pragma once
#include "online/connection/IConnection.h"
#include "party/connection/ServiceAddress.h"

#include <functional>
#include <memory>
#include <unordered_map>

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
