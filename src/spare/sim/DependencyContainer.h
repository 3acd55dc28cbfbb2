#pragma once
#include <any>
#include <map>
#include <typeindex>

namespace QvSim
{

// At most one value of each type.
class DependencyContainer
{
public:
    template <class T>
    void Set(T value) // in place of an earlier one
    {
        _values.insert_or_assign(typeid(T), std::move(value));
    }
    template <class T>
    const T* TryGet() const
    {
        const auto found = _values.find(typeid(T));
        return found == _values.end() ? nullptr : std::any_cast<T>(&found->second);
    }
    template <class T>
    T Get() const // T{} when there is none
    {
        const T* value = TryGet<T>();
        return value ? *value : T{};
    }

private:
    std::map<std::type_index, std::any> _values;
};

} // namespace QvSim
