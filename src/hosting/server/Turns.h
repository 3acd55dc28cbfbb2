#pragma once
#include <boost/asio/io_context.hpp>
#include <deque>
#include <functional>

// Whatever takes the processor for long waits for its turn, and between two turns every match is served. So hundreds
// who come at once hold up each other, and nobody else.
class Turns final
{
public:
    explicit Turns(boost::asio::io_context& context) : _context(context) {}

    void Wait(std::function<void()> then);
    bool IsOn() const { return _isOn; } // somebody's

private:
    void Next();

    boost::asio::io_context& _context;
    std::deque<std::function<void()>> _waiting;
    bool _isOn = false;
};
