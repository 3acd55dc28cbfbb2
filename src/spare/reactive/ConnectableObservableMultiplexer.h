#pragma once
#include "spare/reactive/ConnectableObservable.h"

#include <functional>

// Connects all its streams while somebody holds a connect handle and nobody holds a disable handle.
class ConnectableObservableMultiplexer
{
public:
    using ConnectFunction = std::function<Disposable()>;

    ConnectableObservableMultiplexer() = default;
    ~ConnectableObservableMultiplexer() { Clear(); } // its handles end with it, and must not connect anything again

    void Add(ConnectFunction connect); // called at once while connected
    template <class T>
    ConnectableObservable<T> Add(ConnectableObservable<T> observable)
    {
        Add(ConnectFunction(
            [observable] { return Disposable([connection = observable.Connect()] { connection.Dispose(); }); }));
        return observable;
    }
    // The latest value of the stream, as long as it is connected.
    template <class T>
    ConnectableObservable<T> AddReplayed(const Observable<T>& observable)
    {
        return Add(ConnectableObservable<T>(observable));
    }

    Disposable Connect() { return Hold(_connectHandles); }
    Disposable DisableConnection() { return Hold(_disableHandles); }
    void Clear(); // forgets and disconnects its streams; what is added later is connected as before

private:
    Disposable Hold(int& handles);
    void Update();

    std::vector<ConnectFunction> _functions;
    DisposableGroup _connections;
    DisposableGroup _handles;
    bool _isConnected = false;
    int _connectHandles = 0;
    int _disableHandles = 0;
};
