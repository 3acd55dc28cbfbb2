#include "data/json/notes/RecordNotes.h"

#include "base/Text.h"

namespace Data
{
void RecordNotes::Need(const std::string& address, const std::string& instead)
{
    Findings.Needs.insert({address, instead, Where()});
}

void RecordNotes::NeedEach(const std::string& start, std::initializer_list<const char*> ends)
{
    for (const char* end : ends)
        Need(start + end);
}

void RecordNotes::Refuse(const std::string& why)
{
    const std::string where = Where();
    Findings.Mistakes.push_back(_file + ": " + (where.empty() ? "" : where + ": ") + why);
}

void RecordNotes::ExpectRange(const NumberRange& range, double number, const char* when)
{
    if (!range.Contains(number))
        Refuse(Format("{0}{1} is not possible: it can be {2} to {3}", static_cast<float>(number), when,
                      static_cast<float>(range.Least), static_cast<float>(range.Most)));
}

// As in "Stats 2 > Health".
std::string RecordNotes::Where() const
{
    std::string where;
    for (const Step& step : Way)
        where += (where.empty() ? "" : " > ") + std::string(step.Field) +
                 (step.Place > 0 ? " " + std::to_string(step.Place) : "");
    return where;
}
} // namespace Data
