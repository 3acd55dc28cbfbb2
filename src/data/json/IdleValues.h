#pragma once
#include <string>

namespace Data
{
// Refuses values of a record that fit the schema but would do nothing, so that nobody tunes what isn't
// heard. Throws BadRecord with file, line and reason.
void RefuseIdleValues(const std::string& recordType, const std::string& json, const std::string& file);
} // namespace Data
