#pragma once
#include "base/TypeName.h"

#include <any>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <typeindex>
#include <vector>

class ServiceContainerResolutionException : public std::runtime_error
{
public:
    ServiceContainerResolutionException(const std::type_info& type, const std::string& identifier)
        : std::runtime_error("Failed to locate binding of type '" + ShortTypeName(type) + "' with identifier '" +
                             identifier + "'"),
          ResolutionType(type),
          ResolutionIdentifier(identifier)
    {
    }

    const std::type_index ResolutionType;
    const std::string ResolutionIdentifier;
};

// A few objects for a scope and all scopes inside it: one for each type, or for each type and identifier. What it lacks
// it asks of the container around it. The type is the one that was named when the object was bound. Copies share their
// bindings. The engine's Container is the one that makes and connects services.
class ServiceContainer
{
public:
    struct Key {
        std::type_index Type;
        std::string Identifier;
        auto operator<=>(const Key&) const = default;
    };

    // A new container that holds these.
    template <class... Objects>
    static ServiceContainer WithConfiguration(Objects... objects)
    {
        return ServiceContainer().CreateNestedContainer(std::move(objects)...);
    }
    // The same inside this one.
    template <class... Objects>
    ServiceContainer CreateNestedContainer(Objects... objects) const
    {
        ServiceContainer nested;
        nested.SetParentBindings(*this);
        (nested.SetBinding(std::move(objects)), ...);
        return nested;
    }

    // Another container with the same objects, inside the same one. From then on each is bound by itself.
    ServiceContainer CopyBindings() const
    {
        ServiceContainer copy;
        *copy._level = *_level;
        return copy;
    }
    void SetParentBindings(const ServiceContainer& outer) { _level->Parent = outer._level; } // one that isn't inside it

    template <class T>
    void SetBinding(T object, std::string identifier = {})
    {
        _level->Bindings[{typeid(T), std::move(identifier)}] = std::move(object);
    }
    template <class T>
    bool ClearBinding(const std::string& identifier = {}) // in this level only
    {
        return _level->Bindings.erase({typeid(T), identifier}) > 0;
    }

    template <class T>
    const T* TryGet(const std::string& identifier = {}) const
    {
        for (const Level* level = _level.get(); level; level = level->Parent.get()) {
            const auto found = level->Bindings.find({typeid(T), identifier});
            if (found != level->Bindings.end())
                return std::any_cast<T>(&found->second);
        }
        return nullptr;
    }
    template <class T>
    const T& Get(const std::string& identifier = {}) const
    {
        if (const T* found = TryGet<T>(identifier))
            return *found;
        throw ServiceContainerResolutionException(typeid(T), identifier);
    }
    // Everything that can be found here; of equal keys the innermost.
    std::vector<std::pair<Key, std::any>> ListAllBindings() const
    {
        std::map<Key, std::any> all;
        for (const Level* level = _level.get(); level; level = level->Parent.get())
            all.insert(level->Bindings.begin(), level->Bindings.end());
        return {all.begin(), all.end()};
    }

private:
    struct Level {
        std::shared_ptr<const Level> Parent;
        std::map<Key, std::any> Bindings;
    };

    std::shared_ptr<Level> _level = std::make_shared<Level>();
};
