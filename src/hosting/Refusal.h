#pragma once
#include "base/Result.h"
#include "online/services/ServiceRecords.h"

// Why a call is not answered as it was wished: an HTTP status and what the game is told.
struct CallRefusal {
    int Status = 500;
    ServiceRefusal Why;
};

template <class T>
using Answer = Result<T, CallRefusal>;

inline Refusal<CallRefusal> Refuse(int status, std::string message, std::int32_t reason = 0)
{
    return {CallRefusal{status, {reason ? reason : status, std::move(message)}}};
}
