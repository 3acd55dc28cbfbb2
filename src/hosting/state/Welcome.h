#pragma once
#include <string>

// Who joins the lobby of a host is welcome in his match, also when he has been sent away from it. The lobbies remember
// it for the relay, which may be another process.
constexpr double WelcomeSeconds = 60;

inline std::string WelcomeKey(const std::string& host, const std::string& player)
{
    return "welcome:" + host + ":" + player;
}
