#pragma once
#include "online/services/ServiceRecords.h"
#include "reactive/Task.h"

#include <chrono>

// Who the player is for the online services, without a name or a password. Calls fail with a ServiceFailure.
class IAuthService
{
public:
    virtual ~IAuthService() = default;

    virtual bool IsInitialized() const = 0;
    virtual Task<> Initialize() = 0;
    virtual bool IsSignedIn() const = 0;
    virtual Task<> SignInAnonymously() = 0;   // may be called again while it runs: it is always the same player
    virtual std::string PlayerId() const = 0; // empty until he is signed in

    virtual Task<std::chrono::system_clock::time_point> ServerTime() = 0;
    virtual Task<std::vector<NewsEntry>> News() = 0;
};
