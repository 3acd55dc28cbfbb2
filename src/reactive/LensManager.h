#pragma once
#include "reactive/DisposableActionUtility.h"
#include "reactive/Lens.h"
#include "reactive/Subject.h"

// Makes the lenses on one thing and knows those that stand, oldest first. A finished lens has left the list before the
// actions run that its holder attached.
template <class TLens>
class LensManager
{
public:
    LensManager() = default;
    // Sets up each new lens, for instance with a default value.
    explicit LensManager(std::function<void(TLens&)> setUp) : _setUp(std::move(setUp)) {}

    Ref<TLens> CreateLens()
    {
        const Ref<TLens> lens = MakeRef<TLens>();
        if (_setUp)
            _setUp(*lens);
        _lenses.push_back(lens);
        lens->Always([this, gone = lens.Get()] {
                std::erase_if(_lenses, [gone](const Ref<TLens>& one) { return one.Get() == gone; });
                _batches.SetDirty();
            })
            .AddTo(_ties);
        _batches.SetDirty();
        return lens;
    }

    const std::vector<Ref<TLens>>& Lenses() const { return _lenses; }
    bool AnyLensesExist() const { return !_lenses.empty(); }
    // Tells that lenses came or went; each new subscriber is told once at the start.
    Observable<Unit> LensChanged() const { return _changed; }
    void ReportLensesChanged() { _changed.Publish({}); } // also for whoever changes something in the lenses
    // Until the handle and all others like it are disposed, changes are collected; then they are told as one.
    Disposable BatchUpdates() { return _batches.CreateDisposable(); }

private:
    std::function<void(TLens&)> _setUp;
    std::vector<Ref<TLens>> _lenses;
    BehaviorSubject<Unit> _changed;
    DisposableActionUtility _batches{[this] { ReportLensesChanged(); }};
    DisposableGroup _ties;
};
