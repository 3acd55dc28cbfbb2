#pragma once
#include <string>
#include <string_view>

// What another device says, as the log shows it: short, and in one line. Only made into text where a line is written:
//     Log::Detail("Found lobby: {0}", Heard{lobby.Name});
struct Heard {
    std::string_view Words;

    std::string ToString() const;
};
