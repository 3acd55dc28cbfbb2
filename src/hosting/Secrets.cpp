#include "hosting/Secrets.h"

#include <openssl/rand.h>
#include <openssl/sha.h>

namespace
{
constexpr std::string_view Hexadecimal = "0123456789abcdef";
constexpr std::string_view Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";
} // namespace

std::string NewSecret(std::size_t length, std::string_view alphabet)
{
    const std::size_t fair = 256 - 256 % alphabet.size(); // bytes from here on would prefer the first letters
    std::string secret;
    while (secret.size() < length) {
        unsigned char byte = 0;
        if (RAND_bytes(&byte, 1) != 1)
            throw std::runtime_error("There are no random numbers.");
        if (byte < fair)
            secret += alphabet[byte % alphabet.size()];
    }
    return secret;
}

std::string NewToken()
{
    return NewSecret(32, Letters);
}

std::string NewAllocationId()
{
    std::string id = NewSecret(36, Hexadecimal);
    for (const std::size_t dash : {8, 13, 18, 23})
        id[dash] = '-';
    return id;
}

std::string Hash(std::string_view secret)
{
    unsigned char digest[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const unsigned char*>(secret.data()), secret.size(), digest);
    std::string text;
    for (const unsigned char byte : digest) {
        text += Hexadecimal[byte >> 4];
        text += Hexadecimal[byte & 15];
    }
    return text;
}
