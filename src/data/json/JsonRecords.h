#pragma once

#include "data/Record.h"

#include <memory>

namespace flatbuffers
{
class Parser;
}

namespace Data
{
// Turns design records written as JSON into the binary form that the game reads. The JSON names the fields as the
// schema does; enumerations go by name, a union by "<field>_type" and "<field>".
class JsonRecords
{
public:
    enum class Fields { All, ThatCount }; // for a battle: the schema calls the others (shown)

    // `schemaFolder` holds the schema's .fbs files. Throws BadRecord.
    explicit JsonRecords(const std::string& schemaFolder, Fields fields = Fields::All);
    ~JsonRecords();

    // `type` is a table of the namespace Data, such as "UnitAgentData". Throws BadRecord with the file's name, the line
    // and the reason: an unknown field, a value that does not fit, a missing required field.
    Bytes Compile(const std::string& type, const std::string& json, const std::string& file);

    template <class T>
    Record<T> Read(const std::string& type, const std::string& json, const std::string& file)
    {
        return Load<T>(Compile(type, json, file), file);
    }

private:
    std::unique_ptr<flatbuffers::Parser> _parser;
};
} // namespace Data
