#pragma once
#include <cstdint>
#include <exception>
#include <string>
#include <string_view>
#include <vector>

// What happens, line by line, for whoever looks for a fault. Passwords, keys and tokens never get in.
namespace Log
{
enum class Level { Information, Warning, Error, Exception };

struct Line {
    Level Level;
    std::string Text;
    bool operator==(const Line&) const = default;
};

void Information(std::string_view text);
void Warning(std::string_view text);
void Error(std::string_view text);
void Exception(const std::exception& exception);
void Exception(std::exception_ptr exception);

// A test notes the position, runs something and reads the lines written since. The last few thousand are kept.
std::uint64_t Position();
std::vector<Line> Since(std::uint64_t position);
} // namespace Log
