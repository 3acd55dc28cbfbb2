#pragma once
#include <optional>
#include <utility>

// A configuration for an object, or the request to clear it.
template <class TConfig>
class ConfigRequest
{
public:
    ConfigRequest() = default; // clears
    ConfigRequest(TConfig configuration) : _data(std::move(configuration)) {}

    bool HasData() const { return _data.has_value(); }
    const TConfig* TryGetConfigData() const { return _data ? &*_data : nullptr; }

private:
    std::optional<TConfig> _data;
};

template <class TConfig>
class IConfigurable
{
public:
    virtual ~IConfigurable() = default;
    virtual void Configure(ConfigRequest<TConfig> request) = 0;
};
