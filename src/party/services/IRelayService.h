#pragma once
#include "online/connection/IConnection.h"
#include "reactive/Task.h"

#include <memory>

// Connects devices that can't reach each other. Calls fail with a ServiceFailure.
class IRelayService
{
public:
    virtual ~IRelayService() = default;

    virtual Task<std::string> Allocate(int mostClients) = 0; // the allocation's id
    virtual Task<std::string> JoinCode(std::string allocationId) = 0;
    virtual Task<std::string> Join(std::string joinCode) = 0; // the id of an allocation of one's own
    // For a session that starts now, as whom the allocation was given to.
    virtual std::unique_ptr<IConnection> Connect(const std::string& allocationId) = 0;
};
