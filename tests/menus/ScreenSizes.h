#pragma once
#include "engine/math/Rectangle.h"

#include <gtest/gtest.h>

#include <string>
#include <tuple>

constexpr float LeastForThumb = 86; // 7 mm on a phone of 4.7 inch, in units of a canvas

// A screen, and how many items the player owns.
struct ScreenSize {
    const char* Name;
    int Width;
    int Height;
    Rectangle SafeArea = {}; // of a phone with a notch
};
using ScreenCase = std::tuple<ScreenSize, int>;

inline auto AllScreenCases()
{
    return testing::Combine(testing::Values(ScreenSize{"phone", 844, 390},
                                            ScreenSize{"notched", 844, 390, {59, 32, 753, 358}},
                                            ScreenSize{"wide", 1280, 720}, ScreenSize{"tablet", 1024, 768}),
                            testing::Values(0, 40, 500));
}
inline std::string NameOf(const testing::TestParamInfo<ScreenCase>& test)
{
    return std::get<0>(test.param).Name + std::to_string(std::get<1>(test.param));
}
