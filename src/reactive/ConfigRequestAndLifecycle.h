#pragma once
#include "reactive/ConfigRequest.h"
#include "reactive/Lifecycle.h"

// An applied request, with the lifecycle that was started for it and the means to end that. A default-made one is
// invalid: it has none.
template <class TConfig, class TObject>
class ConfigRequestAndLifecycle
{
public:
    ConfigRequestAndLifecycle() = default;
    ConfigRequestAndLifecycle(::ConfigRequest<TConfig> request, TObject& object)
        : ConfigRequest(std::move(request)), _end(std::in_place)
    {
        Lifecycle = {&object, _end->Task()};
    }

    ::ConfigRequest<TConfig> ConfigRequest;
    ::Lifecycle<TObject> Lifecycle;

    bool IsValid() const { return _end.has_value(); }
    // The first of these decides how the lifecycle ended. Each tells whether it was the one.
    bool TryCompleteLifecycle() const { return _end && _end->TryComplete(); }
    bool TryCancelLifecycle() const { return _end && _end->TryCancel(); }
    bool TryCancelLifecycleWithException(std::exception_ptr error) const { return _end && _end->TryFail(error); }

private:
    std::optional<TaskSource<>> _end;
};
