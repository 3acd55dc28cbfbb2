#pragma once
#include <chrono>
#include <string>

// Times as players read them.
std::string FormatClock(std::chrono::seconds passed);                   // "3:05", "72:10"
std::string FormatTimeRemainingCompact(std::chrono::seconds remaining); // "3d:05h", "5h:03m", "4m:07s"
std::string FormatTimeUntil(std::chrono::seconds remaining);            // "2:05:09"; whole days are not shown
std::string FormatAsDate(std::chrono::system_clock::time_point date);   // "Tuesday, January 1, 2030 3:05 PM"
