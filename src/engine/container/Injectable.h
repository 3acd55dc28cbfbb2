#pragma once
#include <cstdint>

class Container;

// Whatever is handed its services: components and plain services alike.
class Injectable
{
public:
    virtual ~Injectable() = default;

    // Runs once, before anything else is asked of the object. What it gets from the container has had its own Inject,
    // except in a ring, where one is handed out before its Inject has ended: store it here and use it later.
    virtual void Inject(Container& /*services*/) {}

private:
    friend class Container;
    friend class Hooks;
    enum class Supply : std::uint8_t { Missing, Running, Done };
    Supply _supply = Supply::Missing;
};
