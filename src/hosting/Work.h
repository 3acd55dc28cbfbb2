#pragma once
#include "hosting/RateLimits.h"

#include <ctime>

// Of the processor, in milliseconds for each address: while it serves one, all others wait.
class Work final
{
public:
    Work(const Clock& clock, double perSecond) : _left(clock, perSecond, perSecond * 2) {}

    bool Allows(const std::string& address) { return _left.Allows(address); }

    // Counts from here to its end.
    class Measured final
    {
    public:
        Measured(Work& work, std::string address) : _work(work), _address(std::move(address)) {}
        ~Measured()
        {
            _work._left.Spend(_address, 1000.0 * static_cast<double>(std::clock() - _begun) / CLOCKS_PER_SEC);
        }
        Measured(const Measured&) = delete;

    private:
        Work& _work;
        const std::string _address;
        const std::clock_t _begun = std::clock();
    };

private:
    RateLimit _left;
};
