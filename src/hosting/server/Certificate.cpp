#include "hosting/server/Certificate.h"

#include "base/Files.h"
#include "base/Log.h"
#include "online/services/ServicePlace.h"

#include <arpa/inet.h>
#include <ifaddrs.h>
#include <memory>
#include <openssl/ec.h>
#include <openssl/pem.h>
#include <openssl/rand.h>
#include <openssl/x509v3.h>
#include <set>
#include <stdexcept>
#include <unistd.h>

namespace
{
constexpr long ValidSeconds = 5L * 365 * 24 * 3600;

template <class T>
using Owned = std::unique_ptr<T, void (*)(T*)>;

// "DNS:…,IP:…" of everything by which others may call this machine.
std::string NamesOfThisMachine()
{
    char host[256] = {};
    ::gethostname(host, sizeof host - 1);
    std::set<std::string> names{"DNS:localhost", "IP:127.0.0.1", "IP:::1"};
    if (*host)
        names.insert(std::string("DNS:") + host);
    ifaddrs* interfaces = nullptr;
    if (::getifaddrs(&interfaces) == 0) {
        for (const ifaddrs* each = interfaces; each; each = each->ifa_next) {
            char text[INET_ADDRSTRLEN];
            if (each->ifa_addr && each->ifa_addr->sa_family == AF_INET &&
                ::inet_ntop(AF_INET, &reinterpret_cast<const sockaddr_in*>(each->ifa_addr)->sin_addr, text,
                            sizeof text))
                names.insert(std::string("IP:") + text);
        }
        ::freeifaddrs(interfaces);
    }
    std::string list;
    for (const std::string& name : names)
        list += (list.empty() ? "" : ",") + name;
    return list;
}

std::string TextIn(BIO* memory)
{
    char* text = nullptr;
    const long length = BIO_get_mem_data(memory, &text);
    return {text, static_cast<std::size_t>(length)};
}

void AddExtension(X509* certificate, int kind, const std::string& value)
{
    const Owned<X509_EXTENSION> extension(X509V3_EXT_conf_nid(nullptr, nullptr, kind, value.c_str()),
                                          X509_EXTENSION_free);
    if (!extension || X509_add_ext(certificate, extension.get(), -1) != 1)
        throw std::runtime_error("The certificate can't hold " + value);
}

void Make(const CertificateFiles& files)
{
    const Owned<EVP_PKEY> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
    const Owned<X509> certificate(X509_new(), X509_free);
    if (!key || !certificate)
        throw std::runtime_error("No key can be made.");
    std::uint64_t number = 0;
    RAND_bytes(reinterpret_cast<unsigned char*>(&number), sizeof number);
    ASN1_INTEGER_set_uint64(X509_get_serialNumber(certificate.get()), number >> 1);
    X509_set_version(certificate.get(), 2);
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -24 * 3600); // for clocks that are behind
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), ValidSeconds);
    X509_set_pubkey(certificate.get(), key.get());
    X509_NAME* name = X509_get_subject_name(certificate.get());
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("Gorvald services"), -1,
                               -1, 0);
    X509_set_issuer_name(certificate.get(), name);
    AddExtension(certificate.get(), NID_subject_alt_name, NamesOfThisMachine());
    AddExtension(certificate.get(), NID_basic_constraints, "critical,CA:FALSE");
    if (X509_sign(certificate.get(), key.get(), EVP_sha256()) == 0)
        throw std::runtime_error("The certificate can't be signed.");

    const Owned<BIO> keyText(BIO_new(BIO_s_mem()), BIO_free_all);
    const Owned<BIO> certificateText(BIO_new(BIO_s_mem()), BIO_free_all);
    PEM_write_bio_PrivateKey(keyText.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr);
    PEM_write_bio_X509(certificateText.get(), certificate.get());
    if (!Files::Write(files.Key, TextIn(keyText.get()), Files::Readers::OwnerOnly) ||
        !Files::Write(files.Certificate, TextIn(certificateText.get())))
        throw std::runtime_error("The certificate can't be kept.");
}

bool IsUsable(const CertificateFiles& files)
{
    const auto text = Files::Read(files.Certificate);
    if (!text || !Files::Read(files.Key))
        return false;
    const Owned<BIO> memory(BIO_new_mem_buf(text->data(), static_cast<int>(text->size())), BIO_free_all);
    const Owned<X509> certificate(PEM_read_bio_X509(memory.get(), nullptr, nullptr, nullptr), X509_free);
    return certificate && X509_cmp_current_time(X509_get0_notAfter(certificate.get())) > 0;
}
} // namespace

CertificateFiles FindOrMakeCertificate(const std::string& folder)
{
    CertificateFiles files{folder + "/" + CertificateName, folder + "/key.pem"};
    if (!IsUsable(files)) {
        Make(files);
        Log::Information("A certificate was made: " + files.Certificate);
    }
    return files;
}
