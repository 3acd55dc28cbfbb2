#pragma once
#include "reactive/Subject.h"

// A value that can be read and watched: new subscribers get the present one, then every change.
template <class T>
class ReadOnlyReactiveProperty : public Observable<T>
{
public:
    ReadOnlyReactiveProperty() = default;

    bool HasValue() const { return this->_source && State().Last.has_value(); }
    const T& Value() const
    {
        if (!HasValue())
            throw std::logic_error("No value set in property.");
        return *State().Last;
    }

protected:
    explicit ReadOnlyReactiveProperty(Ref<KeepingSubjectState<T>> state) : Observable<T>(Ref<StreamSource<T>>(state)) {}
    KeepingSubjectState<T>& State() const { return static_cast<KeepingSubjectState<T>&>(*this->_source); }
};

// A property that has no value until the first is set; setting that one is a change, too.
template <class T>
class NoDefaultReactiveProperty : public ReadOnlyReactiveProperty<T>
{
public:
    NoDefaultReactiveProperty() : ReadOnlyReactiveProperty<T>(MakeRef<KeepingSubjectState<T>>()) {}
    explicit NoDefaultReactiveProperty(T value) : NoDefaultReactiveProperty() { this->State().Last = std::move(value); }
    NoDefaultReactiveProperty(NoDefaultReactiveProperty&&) = default;
    NoDefaultReactiveProperty& operator=(NoDefaultReactiveProperty&& other) noexcept
    {
        std::swap(this->_source, other._source);
        return *this;
    }
    ~NoDefaultReactiveProperty()
    {
        if (this->_source)
            this->State().Dispose();
    }

    // Tells the subscribers if the value is another one. If one of them sets it anew, the others hear only the newest.
    void Set(T value) const
    {
        std::optional<T>& last = this->State().Last;
        if (!last || !(*last == value))
            this->State().PublishNewest(value);
    }
    // Completes the subscribers. The last value can still be read.
    void Dispose() const
    {
        this->State().End({});
        this->State().Dispose();
    }
};

template <class T>
class ReactiveProperty : public NoDefaultReactiveProperty<T>
{
public:
    explicit ReactiveProperty(T value = {}) : NoDefaultReactiveProperty<T>(std::move(value)) {}

    // Tells the subscribers the present value again.
    void Notify() const { this->State().PublishNewest(T(this->Value())); }
};
