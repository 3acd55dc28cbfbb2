#include "reactive/Disposable.h"

void DisposableGroup::Add(Disposable item)
{
    if (_disposed) {
        item.Dispose();
        return;
    }
    // A group that lives long would otherwise collect what has ended by itself.
    if (_items.size() == _items.capacity())
        std::erase_if(_items, [](const Disposable& old) { return old.IsDisposed(); });
    if (!item.IsDisposed())
        _items.push_back(std::move(item));
}

void DisposableGroup::Clear()
{
    const std::vector<Disposable> items = std::exchange(_items, {});
    for (const Disposable& item : items)
        item.Dispose();
}

void DisposableGroup::Dispose()
{
    _disposed = true;
    Clear();
}

Disposable Together(std::vector<Disposable> items)
{
    return Disposable([items = std::move(items)] {
        for (const Disposable& item : items)
            item.Dispose();
    });
}
