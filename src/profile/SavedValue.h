#pragma once
#include "reactive/Subject.h"

#include <functional>

// A value of the save that can be read and watched. It keeps no copy: new subscribers get what the save holds, and when
// the profile has changed, those for whom the value is another one hear it.
template <class T>
class SavedValue : public Observable<T>
{
public:
    SavedValue(const Observable<Unit>& changes, std::function<T()> read)
        : Observable<T>(Watch(changes, read)), _read(std::move(read))
    {
    }

    T Value() const { return _read(); }

private:
    static Observable<T> Watch(const Observable<Unit>& changes, const std::function<T()>& read)
    {
        return MakeObservable<T>([changes, read](const Ref<Subscriber<T>>& out) {
            const auto tell = [out, read, told = std::make_shared<std::optional<T>>()] {
                const T now = read();
                if (*told == now)
                    return;
                *told = now;
                out->Next(now);
            };
            out->AddFeed(changes.Subscribe(tell)); // first: who hears the value may change it
            tell();
        });
    }

    std::function<T()> _read;
};
