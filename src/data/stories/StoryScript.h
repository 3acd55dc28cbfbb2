#pragma once
#include "base/Result.h"

#include <string_view>
#include <vector>

namespace Data
{
// One thing that happens in a story.
struct StoryStep {
    enum class Kind { Enters, Leaves, Says };

    StoryStep::Kind Kind{};
    std::string Who; // the id of a Gorvald
    bool IsOnTheLeft = true;
    std::string Words;
};

// A scene of the story as its writer wrote it; docs/stories.md tells how.
struct StoryScript {
    // More words than this do not fit into two lines.
    static constexpr std::size_t MostLetters = 90;
    // All words of a story that is called across the field.
    static constexpr std::size_t MostLettersOfCall = 59;

    std::vector<StoryStep> Steps;
};

// The reason of a refusal begins with the number of its line: "3: …".
Result<StoryScript> ReadStoryScript(std::string_view text);
} // namespace Data
