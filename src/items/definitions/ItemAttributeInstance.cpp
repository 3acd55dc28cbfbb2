#include "items/definitions/ItemAttributeInstance.h"

#include <algorithm>

namespace
{
std::int32_t ValueAt(const ItemAttributeRange& range, int qualityLevel)
{
    if (qualityLevel >= range.NumQualityLevels)
        return range.MaxValue;
    if (qualityLevel <= 1)
        return range.MinValue;
    const Fixed share = Fixed::Ratio(qualityLevel, range.NumQualityLevels);
    return (range.MinValue + share * (range.MaxValue - range.MinValue)).ToInt();
}
} // namespace

ItemAttributeInstance ItemAttributeInstance::Roll(const ItemAttributeRange& range, int qualityLevel)
{
    return {range.Attribute, range.Stat, range.Target, ValueAt(range, qualityLevel), std::max(qualityLevel, 1)};
}
