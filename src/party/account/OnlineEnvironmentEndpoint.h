#pragma once
#include <cstdint>
#include <optional>
#include <string>

enum class EnvironmentEndpointType : std::int32_t { Sandbox, Staging, Production };
inline constexpr const char* EnvironmentEndpointNames[] = {"Sandbox", "Staging", "Production"};

class IOnlineEnvironmentProvider
{
public:
    virtual ~IOnlineEnvironmentProvider() = default;
    virtual EnvironmentEndpointType Environment() const = 0;
    virtual std::optional<std::string> EnvironmentAbbrev() const = 0;
};

// The online environment that this build runs against.
class OnlineEnvironmentEndpoint final : public IOnlineEnvironmentProvider
{
public:
    explicit OnlineEnvironmentEndpoint(EnvironmentEndpointType environment) : _environment(environment) {}

    EnvironmentEndpointType Environment() const override { return _environment; }
    std::optional<std::string> EnvironmentAbbrev() const override
    {
        switch (_environment) {
        case EnvironmentEndpointType::Sandbox:
            return "snd";
        case EnvironmentEndpointType::Staging:
            return "stg";
        case EnvironmentEndpointType::Production:
            return "prd";
        }
        return {};
    }

private:
    EnvironmentEndpointType _environment;
};
