/*
 * Counts the connect and disable handles, and lets Update make or end all connections when the
 * balance of the two changes.
 */
#include "spare/reactive/ConnectableObservableMultiplexer.h"

void ConnectableObservableMultiplexer::Add(ConnectFunction connect)
{
    if (!connect)
        throw std::invalid_argument("There is nothing to connect.");
    _functions.push_back(connect);
    if (_isConnected)
        connect().AddTo(_connections);
}

void ConnectableObservableMultiplexer::Clear()
{
    _functions.clear();
    _connections.Clear();
}

Disposable ConnectableObservableMultiplexer::Hold(int& handles)
{
    ++handles;
    const Disposable handle = Disposable([this, &handles] {
                                  --handles;
                                  Update();
                              }).AddTo(_handles);
    try {
        Update();
    } catch (...) {
        // Gives the count back, so that a failed connect leaves no handle behind.
        handle.Dispose();
        throw;
    }
    return handle;
}

void ConnectableObservableMultiplexer::Update()
{
    const bool connects = _connectHandles > 0 && _disableHandles == 0;
    if (connects == _isConnected)
        return;
    if (!connects) {
        // Set before the connections end, so that whatever their end sets off already finds this
        // disconnected.
        _isConnected = false;
        _connections.Clear();
        return;
    }
    // Goes through a copy, since a connect function may add another and so move the list.
    for (const ConnectFunction& connect : std::vector(_functions))
        connect().AddTo(_connections);
    _isConnected = true;
}
