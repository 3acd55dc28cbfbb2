#pragma once
#include "engine/ui/UIRect.h"
#include "reactive/Event.h"

// A widget that holds a value: setting another one raises the change event inside the call, setting the same nothing.
template <class T>
class ValueWidget : public Component
{
public:
    static constexpr bool NeedsRect = true;

    Event<T> OnChanged;

    const T& Get() const { return _value; }
    void Set(T value)
    {
        value = Allowed(std::move(value));
        if (value == _value)
            return;
        _value = std::move(value);
        Show();
        OnChanged.Publish(_value);
    }
    void SetQuietly(T value) // never raises the event
    {
        _value = Allowed(std::move(value));
        Show();
    }

protected:
    virtual T Allowed(T value) const { return value; }
    virtual void Show() = 0; // the value as it is now

private:
    T _value{};
};
