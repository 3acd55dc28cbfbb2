#pragma once
#include "online/services/ServicePlace.h"

#include <vector>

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
