#include "party/account/DeviceSecret.h"

#include "base/Files.h"

#include <algorithm>
#include <cctype>
#include <openssl/rand.h>

namespace
{
constexpr std::size_t Length = 32; // hexadecimal digits

bool IsSecret(const std::string& text)
{
    return text.size() == Length && std::ranges::all_of(text, [](unsigned char c) { return std::isxdigit(c); });
}
} // namespace

Result<std::string> FindOrMakeDeviceSecret(const std::string& file)
{
    const auto kept = Files::Read(file);
    if (kept && IsSecret(*kept))
        return *kept;
    if (!kept && kept.Why() == Files::ReadProblem::Unreadable)
        return Refusal("This device's id can't be read.");
    if (kept)
        Files::SetAside(file);

    unsigned char bytes[Length / 2];
    if (RAND_bytes(bytes, sizeof bytes) != 1)
        return Refusal("There are no random numbers.");
    std::string secret;
    for (const unsigned char byte : bytes)
        for (const int digit : {byte >> 4, byte & 15})
            secret += "0123456789abcdef"[digit];
    if (!Files::Write(file, secret, Files::Readers::OwnerOnly))
        return Refusal("This device's id can't be kept.");
    return secret;
}
