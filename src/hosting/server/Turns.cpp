#include "hosting/server/Turns.h"

#include <boost/asio/post.hpp>

void Turns::Wait(std::function<void()> then)
{
    _waiting.push_back(std::move(then));
    if (_waiting.size() == 1)
        boost::asio::post(_context, [this] { Next(); });
}

void Turns::Next()
{
    const std::function<void()> then = std::move(_waiting.front());
    _waiting.pop_front();
    if (!_waiting.empty())
        boost::asio::post(_context, [this] { Next(); }); // behind all that is ready now
    _isOn = true;
    then();
    _isOn = false;
}
