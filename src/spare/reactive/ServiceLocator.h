#pragma once
#include "spare/reactive/ServiceContainer.h"

// One container for code that nobody can hand one to. Everything else gets its services in Inject.
class ServiceLocator
{
public:
    static const ServiceContainer& CurrentContainer() { return _currentContainer; }
    static void SetCurrentServiceContainer(ServiceContainer container = {})
    {
        _currentContainer = std::move(container);
    }

private:
    static inline ServiceContainer _currentContainer;
};
