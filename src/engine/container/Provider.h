#pragma once
#include "engine/scene/Component.h"
#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <typeinfo>

class Container;

// An object that a container hands out.
struct Provided {
    using Owner = std::unique_ptr<void, void (*)(void*)>;

    template <class T>
    static Provided Borrow(T* object)
    {
        Provided provided;
        provided.Object = const_cast<std::remove_const_t<T>*>(object);
        if constexpr (std::derived_from<T, Component>)
            provided.AsComponent = object ? std::optional<Handle<Component>>(object) : std::nullopt;
        else if constexpr (std::derived_from<T, Injectable>)
            provided.ToSupply = object;
        return provided;
    }
    template <class T>
    static Provided Own(std::unique_ptr<T> object)
    {
        Provided provided = Borrow(object.get());
        provided.Kept = Owner(object.release(), [](void* kept) { delete static_cast<T*>(kept); });
        return provided;
    }

    void* Object = nullptr;         // as the class that was bound
    Injectable* ToSupply = nullptr; // a plain service that wants services of its own
    std::optional<Handle<Component>> AsComponent;
    SceneObject* Copy = nullptr; // of a template, made for it and not living yet
    Owner Kept{nullptr, nullptr};
};

// Where the object of a binding comes from.
struct Provider {
    const std::type_info* Type = nullptr;
    std::function<Provided(Container&)> Make;
    std::function<void(Container&)> Finish; // after its Inject
    bool IsEager = false;
    bool IsMaking = false;
    Provided Made;
};
