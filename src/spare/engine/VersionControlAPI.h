#pragma once
#include <cstdint>

// From which state of the sources this game was built. There is no server to ask, so the answers are fixed.
struct VersionControlAPI {
    static constexpr const char* GetCurrentChangesetString() { return "1.0.0"; }
    static constexpr std::int64_t GetCurrentChangesetNumber() { return 1000; }
    static constexpr bool IsAccessible() { return true; }
};
