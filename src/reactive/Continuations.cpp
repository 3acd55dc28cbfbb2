#include "reactive/Continuations.h"

#include "base/Log.h"

ContinuationList::~ContinuationList()
{
    while (Continuation* continuation = TakeFirst())
        continuation->Drop();
}

void ContinuationList::Add(Continuation& continuation)
{
    continuation._previous = _last;
    (_last ? _last->_next : _first) = &continuation;
    _last = &continuation;
}

void ContinuationList::Remove(Continuation& continuation)
{
    (continuation._previous ? continuation._previous->_next : _first) = continuation._next;
    (continuation._next ? continuation._next->_previous : _last) = continuation._previous;
    continuation._previous = continuation._next = nullptr;
}

void ContinuationList::RunAll()
{
    while (Continuation* continuation = TakeFirst())
        continuation->Run();
}

Continuation* ContinuationList::TakeFirst()
{
    Continuation* const first = _first;
    if (first)
        Remove(*first);
    return first;
}

void LogCurrentException() noexcept
{
    Log::Exception(std::current_exception());
}
