#pragma once
#include "engine/scene/Handle.h"

#include <algorithm>
#include <vector>

// Whom an input module tells, in the order in which they came. A handler is a component.
template <class Handler>
class InputHandlers
{
public:
    void AddHandler(Handler& handler)
    {
        if (std::ranges::find(_handlers, Handle<Handler>(handler)) == _handlers.end())
            _handlers.emplace_back(handler);
    }
    void RemoveHandler(Handler& handler) { std::erase(_handlers, Handle<Handler>(handler)); }

protected:
    template <class Call>
    void Tell(Call call) const
    {
        const std::vector<Handle<Handler>> present = _handlers; // they may come and go meanwhile
        for (const Handle<Handler>& handler : present)
            if (handler)
                call(*handler);
    }

private:
    std::vector<Handle<Handler>> _handlers;
};
