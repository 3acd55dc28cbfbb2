#pragma once
#include <cstdlib>
#include <string>

// Where this machine's services keep their certificate, which games on the same machine trust.
constexpr const char* CertificateName = "certificate.pem";
constexpr unsigned short ServicePort = 7443;

inline std::string ServicesFolder()
{
    if (const char* named = std::getenv("GAME_SERVICES_FOLDER"))
        return named;
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    return (data && *data ? std::string(data) : std::string(home ? home : ".") + "/.local/share") + "/gorvald-services";
}
