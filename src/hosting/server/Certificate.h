#pragma once
#include <string>

// Games trust the certificate in the services' folder, which a friend needs only once. What they are shown is signed
// by it, for the names and addresses that this machine has at the time. A certificate that a known authority has made
// can lie there instead: it is shown as it is.
struct CertificateFiles {
    std::string Certificate; // for everybody who is to trust these services
    std::string Key;         // for nobody else: mode 0600
};

// Those in this folder; made now if there are none or they have run out.
CertificateFiles FindOrMakeCertificate(const std::string& folder);

// "DNS:…,IP:…" of everything by which games may call this machine now; the public address is "host:port" or empty.
std::string NamesOfThisMachine(const std::string& publicAddress);

// The text of what games are shown. It has the same key.
std::string CertificateFor(const std::string& names, const CertificateFiles& files);
