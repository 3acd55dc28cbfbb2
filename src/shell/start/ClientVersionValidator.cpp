#include "shell/start/ClientVersionValidator.h"

#include <charconv>
#include <optional>
#include <sstream>

static std::optional<int> ReadNumber(const std::string& part)
{
    int number = 0;
    const char* end = part.data() + part.size();
    const auto [read, problem] = std::from_chars(part.data(), end, number);
    return problem == std::errc() && read == end ? std::optional(number) : std::nullopt;
}

int ClientVersionValidator::CompareVersions(const std::string& current, const std::string& required)
{
    std::istringstream currentParts(current), requiredParts(required);
    std::string own, needed;
    while (std::getline(currentParts, own, '.') && std::getline(requiredParts, needed, '.')) {
        const std::optional<int> ownNumber = ReadNumber(own), neededNumber = ReadNumber(needed);
        if (ownNumber && neededNumber && *ownNumber != *neededNumber)
            return *ownNumber > *neededNumber ? -1 : 1;
    }
    return 0;
}
