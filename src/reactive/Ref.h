/*
 * Shares ownership through a count kept inside the object: each Ref that holds the object accounts
 * for one reference, and the release that brings the count to zero deletes it.
 */
#pragma once
#include <concepts>
#include <cstdint>
#include <utility>

// Objects that count their references themselves. The counts are plain numbers, since everything that waits or
// listens lives on the main thread.
class RefCounted
{
public:
    RefCounted() = default;
    RefCounted(const RefCounted&) = delete;
    RefCounted& operator=(const RefCounted&) = delete;
    virtual ~RefCounted() = default;

    void AddReference() { ++_references; }
    void RemoveReference()
    {
        if (--_references == 0)
            Delete();
    }

private:
    virtual void Delete() { delete this; }

    // Starts at zero: a new object belongs to nobody until its first Ref.
    std::uint32_t _references = 0;
};

// A shared pointer to such an object.
template <class T>
class Ref
{
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    // As the count is in the object, another Ref can be made from a plain pointer, even from this,
    // while others hold it.
    explicit Ref(T* object) : _object(object)
    {
        if (_object)
            _object->AddReference();
    }
    Ref(const Ref& other) : Ref(other._object) {}
    Ref(Ref&& other) noexcept : _object(std::exchange(other._object, nullptr)) {}
    template <std::derived_from<T> Other>
    Ref(const Ref<Other>& other) : Ref(other.Get())
    {
    }
    ~Ref()
    {
        if (_object)
            _object->RemoveReference();
    }
    // Taken by value, so the new object is counted before the old one is released with the
    // parameter. Assigning a Ref to itself thus can't bring the count to zero.
    Ref& operator=(Ref other) noexcept
    {
        std::swap(_object, other._object);
        return *this;
    }

    T* Get() const { return _object; }
    T* operator->() const { return _object; }
    T& operator*() const { return *_object; }
    explicit operator bool() const { return _object; }
    bool operator==(const Ref&) const = default;

private:
    T* _object = nullptr;
};

template <class T, class... Arguments>
Ref<T> MakeRef(Arguments&&... arguments)
{
    return Ref<T>(new T(std::forward<Arguments>(arguments)...));
}
