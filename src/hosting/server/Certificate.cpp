#include "hosting/server/Certificate.h"

#include "base/Files.h"
#include "base/Log.h"
#include "hosting/Secrets.h"
#include "online/services/ServicePlace.h"

#include <arpa/inet.h>
#include <dirent.h>
#include <filesystem>
#include <ifaddrs.h>
#include <memory>
#include <openssl/ec.h>
#include <openssl/pem.h>
#include <openssl/rand.h>
#include <openssl/x509v3.h>
#include <set>
#include <stdexcept>
#include <sys/file.h>
#include <unistd.h>

namespace
{
constexpr long ValidSeconds = 5L * 365 * 24 * 3600;

template <class T>
using Owned = std::unique_ptr<T, void (*)(T*)>;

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

// Signed by the signer, or by itself.
Owned<X509> Make(const std::string& name, EVP_PKEY& key, const X509* signer,
                 std::initializer_list<std::pair<int, std::string>> extensions)
{
    Owned<X509> certificate(X509_new(), X509_free);
    if (!certificate)
        throw std::runtime_error("No certificate can be made.");
    std::uint64_t number = 0;
    RAND_bytes(reinterpret_cast<unsigned char*>(&number), sizeof number);
    ASN1_INTEGER_set_uint64(X509_get_serialNumber(certificate.get()), number >> 1);
    X509_set_version(certificate.get(), 2);
    if (signer) { // whatever this machine's clock says now
        X509_set1_notBefore(certificate.get(), X509_get0_notBefore(signer));
        X509_set1_notAfter(certificate.get(), X509_get0_notAfter(signer));
    } else {
        X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -24 * 3600); // for clocks that are behind
        X509_gmtime_adj(X509_getm_notAfter(certificate.get()), ValidSeconds);
    }
    X509_set_pubkey(certificate.get(), &key);
    X509_NAME* subject = X509_get_subject_name(certificate.get());
    X509_NAME_add_entry_by_txt(subject, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>(name.c_str()), -1,
                               -1, 0);
    X509_set_issuer_name(certificate.get(), signer ? X509_get_subject_name(signer) : subject);
    for (const auto& [kind, value] : extensions)
        AddExtension(certificate.get(), kind, value);
    if (X509_sign(certificate.get(), &key, EVP_sha256()) == 0)
        throw std::runtime_error("The certificate can't be signed.");
    return certificate;
}

std::string TextOf(X509& certificate)
{
    const Owned<BIO> memory(BIO_new(BIO_s_mem()), BIO_free_all);
    PEM_write_bio_X509(memory.get(), &certificate);
    return TextIn(memory.get());
}

void MakeAuthority(const CertificateFiles& files)
{
    const Owned<EVP_PKEY> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
    if (!key)
        throw std::runtime_error("No key can be made.");
    const std::string name = "Gorvald services " + NewToken().substr(0, 8); // a game may know several by their names
    const Owned<X509> certificate =
        Make(name, *key, nullptr,
             {{NID_basic_constraints, "critical,CA:TRUE,pathlen:0"}, {NID_key_usage, "critical,keyCertSign"}});
    const Owned<BIO> keyText(BIO_new(BIO_s_mem()), BIO_free_all);
    PEM_write_bio_PrivateKey(keyText.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr);
    if (!Files::Write(files.Key, TextIn(keyText.get()), Files::Readers::OwnerOnly) ||
        !Files::Write(files.Certificate, TextOf(*certificate)))
        throw std::runtime_error("The certificate can't be kept.");
}

Owned<BIO> Open(const std::string& file)
{
    Owned<BIO> memory(BIO_new(BIO_s_mem()), BIO_free_all);
    if (const auto text = Files::Read(file))
        BIO_write(memory.get(), text->data(), static_cast<int>(text->size()));
    return memory;
}

// Null if there is none.
Owned<X509> ReadCertificate(const CertificateFiles& files)
{
    return {PEM_read_bio_X509(Open(files.Certificate).get(), nullptr, nullptr, nullptr), X509_free};
}
Owned<EVP_PKEY> ReadKey(const CertificateFiles& files)
{
    return {PEM_read_bio_PrivateKey(Open(files.Key).get(), nullptr, nullptr, nullptr), EVP_PKEY_free};
}

bool IsOwn(X509& certificate) // else another authority has made it, and its owner sees to it
{
    return X509_NAME_cmp(X509_get_subject_name(&certificate), X509_get_issuer_name(&certificate)) == 0;
}

bool AreUsable(const CertificateFiles& files)
{
    const Owned<X509> certificate = ReadCertificate(files);
    if (certificate && !IsOwn(*certificate))
        return true;
    const Owned<EVP_PKEY> key = ReadKey(files);
    return certificate && key && X509_check_private_key(certificate.get(), key.get()) == 1 &&
           X509_check_ca(certificate.get()) == 1 && X509_cmp_current_time(X509_get0_notAfter(certificate.get())) > 0;
}
} // namespace

CertificateFiles FindOrMakeCertificate(const std::string& folder)
{
    CertificateFiles files{folder + "/" + CertificateName, folder + "/key.pem"};
    std::filesystem::create_directories(folder);
    const Owned<DIR> lock(::opendir(folder.c_str()), [](DIR* open) { ::closedir(open); });
    if (lock)
        ::flock(::dirfd(lock.get()), LOCK_EX); // of several services that start at once, one makes it for all
    if (!AreUsable(files)) {
        for (const std::string& file : {files.Certificate, files.Key})
            if (std::filesystem::exists(file))
                Files::SetAside(file); // its owner may have no other copy
        MakeAuthority(files);
        Log::Information("A certificate was made: " + files.Certificate);
    }
    return files;
}

std::string NamesOfThisMachine(const std::string& publicAddress)
{
    char host[256] = {};
    ::gethostname(host, sizeof host - 1);
    std::set<std::string> names{"DNS:localhost", "IP:127.0.0.1", "IP:::1"};
    if (*host)
        names.insert(std::string("DNS:") + host);
    if (const std::string name = publicAddress.substr(0, publicAddress.rfind(':')); !name.empty()) {
        in_addr address{};
        names.insert((::inet_pton(AF_INET, name.c_str(), &address) == 1 ? "IP:" : "DNS:") + name);
    }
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

std::string CertificateFor(const std::string& names, const CertificateFiles& files)
{
    const Owned<X509> trusted = ReadCertificate(files);
    const Owned<EVP_PKEY> key = ReadKey(files);
    if (!trusted || !key)
        throw std::runtime_error("The certificate can't be read.");
    if (!IsOwn(*trusted))
        return *Files::Read(files.Certificate);
    return TextOf(*Make("Gorvald", *key, trusted.get(),
                        {{NID_subject_alt_name, names}, {NID_basic_constraints, "critical,CA:FALSE"}}));
}
