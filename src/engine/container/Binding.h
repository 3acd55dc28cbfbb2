#pragma once
#include "engine/container/Container.h"

// Says where the object of a binding comes from: one serves all who ask. Without another word it is made at the first
// request: a plain object by its constructor (which may take the container), a component on the container's root
// object.
template <class T>
class Binding
{
public:
    explicit Binding(Provider& provider) : _provider(provider)
    {
        if constexpr (std::derived_from<T, Component>)
            AddedTo([](Container& services) -> SceneObject& { return services.Root(); });
        else if constexpr (std::default_initializable<T>)
            From([](Container&) { return std::make_unique<T>(); });
        else if constexpr (std::constructible_from<T, Container&>)
            From([](Container& services) { return std::make_unique<T>(services); });
    }

    // --- Where from
    Binding& Instance(T& existing) // which outlives the container
    {
        _provider.Made = Provided::Borrow(&existing);
        return *this;
    }
    template <class... Arguments>
    Binding& Value(Arguments&&... arguments) // constructed now
    {
        return Own(std::make_unique<T>(std::forward<Arguments>(arguments)...));
    }
    Binding& Own(std::unique_ptr<T> existing)
    {
        _provider.Made = Provided::Own(std::move(existing));
        return *this;
    }
    template <std::invocable<Container&> Function> // gives a std::unique_ptr of T or of a class derived from it
    Binding& From(Function make)
    {
        _provider.Make = [make](Container& services) { return Provided::Own<T>(make(services)); };
        return *this;
    }
    Binding& OnObject(SceneObject& object) // a new component there
    {
        return AddedTo([&object](Container&) -> SceneObject& { return object; });
    }
    Binding& OnNewObject(std::string name)
    {
        return AddedTo([name](Container& services) -> SceneObject& { return services.AddRoot(name); });
    }
    Binding& FromTemplate(Template copied, SceneObject* parent = nullptr)
    {
        _provider.Make = [copied, parent](Container& services) {
            SceneObject& copy = services.BuildCopy(copied, parent);
            Provided provided = Provided::Borrow(copy.GetBelow<T>(true));
            provided.Copy = &copy;
            return provided;
        };
        return *this;
    }

    Binding& Eager() // made when the container is built
    {
        _provider.IsEager = true;
        return *this;
    }

    Binding& Then(std::function<void(Container&)> finish) // once, after its Inject
    {
        _provider.Finish = std::move(finish);
        return *this;
    }

private:
    template <class FindObject>
    Binding& AddedTo(FindObject findObject)
    {
        static_assert(std::derived_from<T, Component>);
        if constexpr (std::default_initializable<T>)
            _provider.Make = [findObject](Container& services) { return Container::Attach<T>(findObject(services)); };
        return *this;
    }

    Provider& _provider;
};

template <class T, class Interface>
void Container::AddContract(std::string_view id, Provider& provider)
{
    static_assert(std::convertible_to<T*, Interface*>);
    _contracts[typeid(Interface)].push_back({std::string(id), &provider, [](void* object) {
                                                 Interface* found = static_cast<T*>(object);
                                                 return const_cast<void*>(static_cast<const void*>(found));
                                             }});
}

template <class T, class... Interfaces>
Binding<T> Container::Bind(std::string_view id)
{
    Provider& provider = AddProvider(typeid(T));
    AddContract<T, T>(id, provider);
    (AddContract<T, Interfaces>(id, provider), ...);
    return Binding<T>(provider);
}
