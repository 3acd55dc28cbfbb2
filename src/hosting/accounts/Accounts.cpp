#include "hosting/accounts/Accounts.h"

#include "hosting/Secrets.h"

#include <algorithm>
#include <cctype>

namespace
{
constexpr std::size_t DeviceLength = 32; // 128 bits
constexpr int TokenSeconds = 24 * 3600;
constexpr double SeenSeconds = 10 * 60;

bool IsDevice(const std::string& text)
{
    return text.size() == DeviceLength && std::ranges::all_of(text, [](unsigned char c) { return std::isxdigit(c); });
}

// The same for a device at all times, whichever services it meets. Others see it, and can't tell the device from it.
std::string PlayerOn(const std::string& device)
{
    return "p" + Hash("player " + device).substr(0, 32);
}
} // namespace

Answer<SignInAnswer> Accounts::SignIn(const SignInRequest& request, const std::string& address)
{
    if (!_signIns.Take(address))
        return Refuse(429, "Too many sign-ins.");
    if (!IsDevice(request.Device))
        return Refuse(400, "This is no device.");
    const std::string player = PlayerOn(request.Device);
    const std::string token = NewToken();
    _store.Set("token:" + Hash(token), player, TokenSeconds);
    return SignInAnswer{player, token, TokenSeconds};
}

std::optional<std::string> Accounts::PlayerOf(const std::string& token)
{
    if (token.empty())
        return {};
    const std::string hash = Hash(token);
    ForgetTheOld();
    try {
        const std::optional<std::string> player = _store.Get("token:" + hash);
        if (player)
            _seen[hash] = {*player, _clock.RealTime()};
        return player;
    } catch (const StoreAway&) {
        if (const auto seen = _seen.find(hash); seen != _seen.end())
            return seen->second.Player;
        throw;
    }
}

void Accounts::ForgetTheOld()
{
    const double now = _clock.RealTime();
    if (now - _lastCleared < 60)
        return;
    _lastCleared = now;
    std::erase_if(_seen, [now](const auto& entry) { return now - entry.second.At > SeenSeconds; });
}
