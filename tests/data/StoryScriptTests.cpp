#include "data/stories/StoryScript.h"

#include <gtest/gtest.h>

using namespace Data;

static std::string Tell(const StoryScript& script)
{
    std::string told;
    for (const StoryStep& step : script.Steps) {
        const char* side = step.IsOnTheLeft ? "<" : ">";
        told += step.Who.substr(8) + side;
        told += step.Kind == StoryStep::Kind::Says ? step.Words : step.Kind == StoryStep::Kind::Enters ? "+" : "-";
        told += " ";
    }
    return told;
}

TEST(StoryScript, TellsWhoComesSpeaksAndGoes)
{
    struct Case {
        const char* Text;
        const char* Told;
    };
    for (const Case& c : {
             Case{"a: Hi!\nb: Oh.\nreturnToGame", "a<+ a<Hi! b>+ b>Oh. "},
             Case{"# note\n\n b enters right \n a enters left\nb: One: two\r\nb leaves\nreturnToGame\n# after",
                  "b>+ a<+ b>One: two b>- "},
             Case{"a enters left\nc enters left\nc: Mine.\nreturnToGame", "a<+ a<- c<+ c<Mine. "},
         }) {
        const auto script = ReadStoryScript(c.Text);
        ASSERT_TRUE(script) << script.Why();
        EXPECT_EQ(Tell(*script), c.Told);
    }
}

TEST(StoryScript, NamesTheLineThatIsWrong)
{
    const std::string long90(90, 'x');
    EXPECT_TRUE(ReadStoryScript("a: " + long90 + "\nreturnToGame"));
    struct Case {
        std::string Text, Why;
    };
    for (const Case& c : {
             Case{"a: Hi!", "1: a story ends with returnToGame"},
             Case{"returnToGame", "1: nothing happens in this story"},
             Case{"a: Hi!\nreturnToGame\na: More", "3: nothing can follow returnToGame"},
             Case{"a:\nreturnToGame", "1: a says nothing"},
             Case{"a: Hi!\n\na: x" + long90, "3: 91 letters are too many for two lines, 90 fit"},
             Case{"a: Hi!\nb leaves", "2: b is not there"},
             Case{"a enters left\na enters right", "2: a is there already"},
             Case{"a dances\nreturnToGame",
                  "1: 'a dances' is not understood: it takes 'who: words', 'who enters left', "
                  "'who leaves' or returnToGame"},
         })
        EXPECT_EQ(ReadStoryScript(c.Text).Why(), c.Why);
}
