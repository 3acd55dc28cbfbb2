#pragma once
#include <stdexcept>

// What a call of an online service fails with, whatever the cause: a refusal, no connection, no answer in time.
class ServiceFailure : public std::runtime_error
{
public:
    ServiceFailure(int reason, const std::string& cause) : std::runtime_error(cause), Reason(reason) {}

    int Reason; // the service's own, such as 16006; 0 when it could not be reached
};
