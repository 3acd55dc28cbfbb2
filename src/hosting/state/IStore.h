#pragma once
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

// What every operation of a store may fail with, when others keep what it remembers.
class StoreAway final : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;
};

// All that the services remember: texts by key, each for some seconds, and lists of ids in the order of a time.
// What happens in one call happens at once, whoever else uses the same store.
class IStore
{
public:
    virtual ~IStore() = default;

    virtual std::optional<std::string> Get(const std::string& key) = 0;
    virtual std::vector<std::optional<std::string>> GetAll(const std::vector<std::string>& keys) = 0; // at one price
    virtual void Set(const std::string& key, const std::string& text, double seconds) = 0;
    virtual bool SetIfFree(const std::string& key, const std::string& text, double seconds) = 0;
    // Only if it still holds the old text; it lasts no longer for that.
    virtual bool Replace(const std::string& key, const std::string& old, const std::string& text) = 0;
    virtual void Renew(const std::string& key, double seconds) = 0;
    virtual void Remove(const std::string& key) = 0;

    virtual void Enlist(const std::string& list, const std::string& id) = 0; // with the present time
    virtual void Strike(const std::string& list, const std::string& id) = 0;
    virtual std::vector<std::string> Listed(const std::string& list, double withinSeconds) = 0; // it forgets the others

    // Without a break. Else nobody could be heard, and silence says nothing.
    virtual bool HasAnsweredFor(double seconds) const = 0;
};
