#include "party/player/MPPlayerInformation.h"

#include "base/Log.h"

bool MPPlayerInformation::TrySetDisplayName(const std::string& displayName)
{
    const auto fitting = FixedText<32>::Cut(displayName);
    if (!fitting)
        Log::Warning("This name can't be shown to others: " + displayName);
    return fitting && PlayerDisplayName.Set(*fitting);
}
