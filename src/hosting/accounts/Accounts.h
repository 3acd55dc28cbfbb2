#pragma once
#include "hosting/RateLimits.h"
#include "hosting/Refusal.h"
#include "hosting/Settings.h"
#include "hosting/state/IStore.h"

// Who plays. A device's secret is its player's only password: it is not kept, and of tokens only hashes are.
class Accounts final
{
public:
    Accounts(IStore& store, const Clock& clock, const ServiceSettings& settings)
        : _store(store), _signIns(clock, settings.SignInsPerMinute / 60, settings.SignInsPerMinute)
    {
    }

    Answer<SignInAnswer> SignIn(const SignInRequest& request, const std::string& address);
    std::optional<std::string> PlayerOf(const std::string& token);

private:
    IStore& _store;
    RateLimit _signIns;
};
