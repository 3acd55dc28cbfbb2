#pragma once
#include "reactive/Event.h"
#include "reactive/Lens.h"

// A lens that carries a value.
template <class T>
class MutableLens : public Lens
{
public:
    Event<const T&> OnUpdate; // with the old value

    const T& Data() const { return _data; }
    void SetData(T data)
    {
        if (_data == data)
            return;
        const T old = std::exchange(_data, std::move(data));
        OnUpdate.Publish(old);
    }

private:
    T _data{};
};
