#pragma once
#include <concepts>
#include <cstdint>
#include <type_traits>
#include <vector>

// What a handle can hold: scene objects and components.
class Referable
{
public:
    Referable(const Referable&) = delete;
    Referable& operator=(const Referable&) = delete;

protected:
    Referable();
    ~Referable();
    void Expire() { ++_generations[_slot]; } // every handle reads as absent from now on

private:
    template <class T>
    friend class Handle;

    static inline std::vector<std::uint32_t> _generations; // by slot; all of it on the main thread
    static inline std::vector<std::uint32_t> _freeSlots;
    std::uint32_t _slot;
};

// Remembers a scene object or component that may be destroyed meanwhile, and then reads as absent.
// T may also be an interface that a component has.
template <class T>
class Handle
{
public:
    Handle() = default;
    Handle(std::nullptr_t) {}
    Handle(T* object) : _object(object)
    {
        if (!object)
            return;
        _slot = Holder(*object)._slot;
        _generation = Referable::_generations[_slot];
    }
    Handle(T& object) : Handle(&object) {}

    T* Get() const { return _object && Referable::_generations[_slot] == _generation ? _object : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    bool operator==(const Handle& other) const { return Get() == other.Get(); }

private:
    static const Referable& Holder(T& object)
    {
        if constexpr (std::derived_from<std::remove_cv_t<T>, Referable>)
            return object;
        else
            return dynamic_cast<const Referable&>(object);
    }

    T* _object = nullptr;
    std::uint32_t _slot = 0;
    std::uint32_t _generation = 0;
};
