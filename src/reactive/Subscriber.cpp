/*
 * Ends subscriptions and takes them out of their lists without pulling a handler away from under
 * its own call. A disposed subscriber marks its list, which removes it at once or, while a walk is
 * under way, when the last walk ends. Its captures are let go once neither a walk nor a call can
 * still need them.
 */
#include "reactive/Subscriber.h"

void SubscriberBase::AddFeed(const Disposable& feed)
{
    if (IsDisposed()) {
        feed.Dispose();
        return;
    }
    // Ended feeds are swept out only when the vector would have to grow, so most calls are spared
    // the search.
    if (_feeds.size() == _feeds.capacity())
        std::erase_if(_feeds, [](const WeakDisposable& old) { return old.IsDisposed(); });
    if (!feed.IsDisposed())
        _feeds.emplace_back(feed);
}

void SubscriberBase::OnDispose()
{
    if (_list) {
        _list->_someAreGone = true;
        _list->RemoveTheGone();
    }
    // The member is emptied before the loop, so nothing that a feed sets off can change the vector
    // being walked.
    for (const WeakDisposable& feed : std::exchange(_feeds, {}))
        feed.Dispose();
    _ties.Dispose();
    LetGoUnlessCalled();
}

void SubscriberBase::LetGoUnlessCalled()
{
    if (_calls == 0 && !(_list && _list->_walks > 0))
        LetGo();
}

void SubscriberList::Add(const Ref<SubscriberBase>& subscriber)
{
    if (subscriber->IsDisposed())
        return;
    subscriber->_list = this;
    _subscribers.push_back(subscriber);
}

void SubscriberList::DisposeAll()
{
    ForEach([](SubscriberBase& subscriber) { subscriber.Dispose(); });
}

void SubscriberList::RemoveTheGone()
{
    if (_walks > 0)
        return;
    _someAreGone = false;
    // What their handlers hold may end other subscriptions when it goes: the list must be whole by then.
    std::vector<Ref<SubscriberBase>> gone;
    std::size_t kept = 0;
    // Closes the gaps and keeps the order: of A, B, C with B gone, C moves from index 2 to 1 and
    // kept ends at 2.
    for (Ref<SubscriberBase>& subscriber : _subscribers) {
        if (subscriber->IsDisposed())
            gone.push_back(std::move(subscriber));
        else if (&_subscribers[kept++] != &subscriber)
            _subscribers[kept - 1] = std::move(subscriber);
    }
    _subscribers.resize(kept);
    for (const Ref<SubscriberBase>& subscriber : gone) {
        subscriber->_list = nullptr;
        subscriber->LetGoUnlessCalled();
    }
}
