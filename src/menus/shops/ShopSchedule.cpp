#include "menus/shops/ShopSchedule.h"

#include "schema/places_generated.h"

using namespace std::chrono;

ShopScheduleDetails ShopScheduleDetails::At(Time now, const Data::ShopConfigData& shop)
{
    constexpr Time epoch = sys_days(2020y / January / 1);
    const minutes available(shop.AvailableDurationMinutes());
    const minutes cycle = available + minutes(shop.UnavailableDurationMinutes());

    const std::int64_t index = cycle.count() == 0 ? 0 : duration_cast<minutes>(now - epoch) / cycle;
    const Time start = epoch + index * cycle, end = start + available, next = start + cycle;
    const bool isOpen = now < end;
    return {index, isOpen, next, isOpen ? end : end + cycle};
}
