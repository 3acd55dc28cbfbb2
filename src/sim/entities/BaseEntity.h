#pragma once
#include "base/FixedVector2.h"
#include "sim/entities/EntityRef.h"
#include "sim/entities/OwnerInfo.h"

#include <vector>

namespace QvSim
{

class ICapturableEntity;
class IDestructibleEntity;

// What every entity of a battle has. Entities are made once, when the battle is set up, and reused: whoever
// takes one from its table configures it, and that resets everything an earlier life left behind.
class BaseEntity
{
public:
    EntityRef Ref; // set by the table each time the entity comes to life
    FixedVector2 Position;

    virtual ~BaseEntity() = default;
    bool IsMarkedForDestroy() const { return _isMarked; } // until the end of the frame, marked ones still resolve

    virtual OwnerInfo Owner() const { return {}; }
    virtual IDestructibleEntity* AsDestructible() { return nullptr; }
    virtual ICapturableEntity* AsCapturable() { return nullptr; }
    virtual void OnDestroy() {} // once a life, when the entity is marked

protected:
    BaseEntity() = default;
    BaseEntity(const BaseEntity&) = delete;

private:
    template <class>
    friend class EntityTable;
    bool _isMarked = false;
};

// An entity that tells listeners (first of all its manager) what happens to it, in the order they were added.
template <class Listener>
class ListenableEntity : public BaseEntity
{
public:
    void AddListener(Listener& listener) { _listeners.push_back(&listener); }

protected:
    template <class... Parameters, class... Arguments>
    void Notify(void (Listener::*report)(Parameters...), Arguments&&... arguments)
    {
        for (Listener* listener : _listeners)
            (listener->*report)(arguments...);
    }

private:
    std::vector<Listener*> _listeners;
};

} // namespace QvSim
