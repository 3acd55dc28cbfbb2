#pragma once
#include <string>
#include <vector>

namespace Data
{
// Values of a record that fit the schema but would do nothing, so that nobody tunes what isn't heard: each with file,
// line and reason.
std::vector<std::string> FindIdleValues(const std::string& recordType, const std::string& json,
                                        const std::string& file);
} // namespace Data
