#pragma once
#include "reactive/Disposable.h"

#include <functional>

// Runs its action at each change; while batches are open, once at their end instead, if there was a change.
class DisposableActionUtility
{
public:
    explicit DisposableActionUtility(std::function<void()> onClean) : _onClean(std::move(onClean)) {}
    ~DisposableActionUtility() { _isDirty = false; } // an open batch runs nothing any more

    void SetDirty()
    {
        if (_openBatches > 0)
            _isDirty = true;
        else
            _onClean();
    }

    Disposable CreateDisposable() // a batch, until the handle is disposed
    {
        IncrementDisposeCount();
        return Disposable([this] { DecrementDisposeCount(); }).AddTo(_batches);
    }
    // The same for who counts himself.
    void IncrementDisposeCount() { ++_openBatches; }
    void DecrementDisposeCount()
    {
        if (--_openBatches == 0 && std::exchange(_isDirty, false))
            _onClean();
    }

private:
    std::function<void()> _onClean;
    int _openBatches = 0;
    bool _isDirty = false;
    DisposableGroup _batches;
};
