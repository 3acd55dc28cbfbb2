#include "reactive/CancelToken.h"

void CancelToken::Add(Disposable item) const
{
    OnCancel([item] { item.Dispose(); });
}

CancelSource::CancelSource(std::initializer_list<CancelToken> linkedTo)
{
    for (const CancelToken& token : linkedTo)
        _links.push_back(token.OnCancel([state = _state] { Cancel(state); }));
}

CancelSource::~CancelSource()
{
    for (const Disposable& link : _links)
        link.Dispose();
}

void CancelSource::Cancel(Ref<CancelState> state)
{
    if (!std::exchange(state->IsCancelled, true))
        state->Callbacks.RunAll();
}
