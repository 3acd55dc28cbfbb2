#pragma once
#include "data/forms/ObjectForm.h"
#include "schema/profile_generated.h"

// An operation on the profile, for somebody who could refuse it. Operations on this device need no request.
namespace Profile
{
struct RequestCompleteLevelT {
    using Table = RequestCompleteLevel;
    std::optional<std::string> WorldId;
    std::int32_t Level = 0;
    static auto Fields(auto& form) { return std::tie(form.WorldId, form.Level); }
};

struct RequestUnlockWorldZoneT {
    using Table = RequestUnlockWorldZone;
    std::optional<std::string> ZoneId;
    static auto Fields(auto& form) { return std::tie(form.ZoneId); }
};

struct ProfileModRequestT {
    using Table = ProfileModRequest;
    Data::OneOf<RequestBodyUnion, RequestCompleteLevelT, RequestUnlockWorldZoneT> Body;
    static auto Fields(auto& form) { return std::tie(form.Body); }
};
} // namespace Profile
