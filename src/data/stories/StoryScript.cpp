#include "data/stories/StoryScript.h"

#include "base/Text.h"
#include "data/Letters.h"

#include <map>
#include <sstream>

namespace Data
{
namespace
{
constexpr const char* TheEnd = "returnToGame";

std::string Trim(const std::string& text)
{
    const auto first = text.find_first_not_of(" \t\r");
    return first == std::string::npos ? "" : text.substr(first, text.find_last_not_of(" \t\r") - first + 1);
}

// Reads one line after another, and knows who is there.
class Reader
{
public:
    // Empty when the line is understood.
    std::string Read(const std::string& line)
    {
        if (line.empty() || line.front() == '#')
            return "";
        if (_hasEnded)
            return Format("nothing can follow {0}", TheEnd);
        if (line == TheEnd) {
            _hasEnded = true;
            return "";
        }
        const auto colon = line.find(':');
        if (colon != std::string::npos)
            return Say(Trim(line.substr(0, colon)), Trim(line.substr(colon + 1)));
        return Move(line);
    }

    bool HasEnded() const { return _hasEnded; }
    StoryScript Script;

private:
    std::string Say(const std::string& who, const std::string& words)
    {
        if (words.empty())
            return Format("{0} says nothing", who);
        if (CountLetters(words) > StoryScript::MostLetters)
            return Format("{0} letters are too many for two lines, {1} fit", CountLetters(words),
                          StoryScript::MostLetters);
        if (!_present.contains(who))
            Enter(who, _present.empty());
        Script.Steps.push_back({StoryStep::Kind::Says, "gorvald_" + who, _present.at(who), words});
        return "";
    }

    // "granny_moss enters right" or "granny_moss leaves"
    std::string Move(const std::string& line)
    {
        std::istringstream words(line);
        std::string who, does, side, more;
        words >> who >> does >> side >> more;
        if (does == "enters" && more.empty() && (side.empty() || side == "left" || side == "right")) {
            if (_present.contains(who))
                return Format("{0} is there already", who);
            Enter(who, side.empty() ? _present.empty() : side == "left");
            return "";
        }
        if (does == "leaves" && side.empty()) {
            if (!_present.contains(who))
                return Format("{0} is not there", who);
            Script.Steps.push_back({StoryStep::Kind::Leaves, "gorvald_" + who, _present.at(who), ""});
            _present.erase(who);
            return "";
        }
        return Format("'{0}' is not understood: it takes 'who: words', 'who enters left', 'who leaves' or {1}", line,
                      TheEnd);
    }

    // Whoever stood on that side makes room.
    void Enter(const std::string& who, bool isOnTheLeft)
    {
        for (const auto& [other, side] : _present)
            if (side == isOnTheLeft) {
                Script.Steps.push_back({StoryStep::Kind::Leaves, "gorvald_" + other, side, ""});
                _present.erase(other);
                break;
            }
        _present[who] = isOnTheLeft;
        Script.Steps.push_back({StoryStep::Kind::Enters, "gorvald_" + who, isOnTheLeft, ""});
    }

    std::map<std::string, bool> _present; // and whether on the left
    bool _hasEnded = false;
};
} // namespace

Result<StoryScript> ReadStoryScript(std::string_view text)
{
    if (!IsUtf8(text))
        return Refusal("1: this is no UTF-8 text");
    Reader reader;
    std::istringstream lines{std::string(text)};
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        if (const std::string problem = reader.Read(Trim(line)); !problem.empty())
            return Refusal(Format("{0}: {1}", number, problem));
    }
    if (!reader.HasEnded())
        return Refusal(Format("{0}: a story ends with {1}", number, TheEnd));
    if (reader.Script.Steps.empty())
        return Refusal("1: nothing happens in this story");
    return std::move(reader.Script);
}
} // namespace Data
