#pragma once
#include "spare/reactive/Promise.h"

// A story for those who want callbacks: settled as it ends. One that is cancelled counts as rejected.
inline Promise<> ConvertToAppTask(Task<> story)
{
    return Promise<>(std::move(story));
}
