#pragma once

// Which game this is.
namespace GameVersion
{
constexpr const char* Application = "1.0.0";
constexpr int BuildNumber = 4656;
constexpr int MPMatchMakingVersionNumber = 4; // unread: lobbies compare their MPVersion
} // namespace GameVersion
