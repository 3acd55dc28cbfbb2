#pragma once
#include <string>

struct CertificateFiles {
    std::string Certificate; // for everybody who is to trust these services
    std::string Key;         // for nobody else: mode 0600
};

// Those in this folder; made now, for the names and addresses of this machine, if there are none or they have run out.
CertificateFiles FindOrMakeCertificate(const std::string& folder);
