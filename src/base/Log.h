#pragma once
#include "base/Text.h"

#include <cstdint>
#include <exception>
#include <string>
#include <string_view>
#include <vector>

// What happens, line by line, for whoever looks for a fault. Passwords, keys and tokens never get in.
namespace Log
{
enum class Level { Detail, Information, Warning, Error, Exception };

struct Line {
    Level Level;
    std::string Text;
    bool operator==(const Line&) const = default;
};

// The console shows lines of this level and worse; at first, warnings. Details are written only while it shows them.
void ShowOnConsole(Level level);
bool ShowsDetails();
// From now on, everything also goes into this file, which begins anew. False when it can't be written, or when another
// process writes there.
bool WriteTo(const std::string& path);

// What happens at every turn of normal play. Costs a glance as long as nobody asks for details.
template <class... Arguments>
void Detail(std::string_view pattern, const Arguments&... arguments);
void Information(std::string_view text);
void Warning(std::string_view text);
void Error(std::string_view text);
void Exception(const std::exception& exception);
void Exception(std::exception_ptr exception);

// A test notes the position, runs something and reads the lines written since. The last few thousand are kept.
std::uint64_t Position();
std::vector<Line> Since(std::uint64_t position);

void WriteDetail(std::string_view text);

template <class... Arguments>
void Detail(std::string_view pattern, const Arguments&... arguments)
{
    if (ShowsDetails())
        WriteDetail(Format(pattern, arguments...));
}
} // namespace Log
