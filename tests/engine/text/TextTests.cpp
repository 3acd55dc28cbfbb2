#include "engine/TestEngine.h"
#include "engine/draw/Atlas.h"
#include "engine/text/TextLayout.h"
#include <gtest/gtest.h>

class TextTest : public testing::Test
{
protected:
    // Runs parted by "|", with "b" before bold ones, their size, and "*" before those with a colour of their own.
    std::string Describe(std::string_view text, float width = TextLayout::Unlimited, TextStyle style = {.Size = 20})
    {
        std::string description;
        TextLayout layout(Words, text, style, width);
        for (const TextLayout::Run& run : layout.Runs()) {
            if (!description.empty())
                description += run.Area.X < 0.01f ? "/" : "|";
            if (run.Size != 20)
                description += std::to_string(int(run.Size)) + ":";
            description += std::string(run.Bold ? "b:" : "") + (run.HasOwnColor ? "*" : "");
            description += run.Sprite ? "(picture)" : run.Text;
        }
        return description;
    }

    ::Engine Engine{TestOptions()};
    Fonts& Words = Engine.Graphics.Fonts();
};

TEST_F(TextTest, FollowsTheTagsItKnowsAndShowsTheOthers)
{
    PicturePtr coin = Picture::FromPixels(PixelImage(8, 8));
    Words.Sprites = [&coin](std::string_view name) { return name == "coin" ? coin : nullptr; };
    struct Case {
        const char *Text, *Runs;
    };
    for (Case c : {Case{"plain", "plain"}, Case{"a<b>c</b>d", "a|b:c|d"}, Case{"a<size=150%>c</size>d", "a|30:c|d"},
                   Case{"a<size=12>c</size>d", "a|12:c|d"}, Case{"a<color=#FF0000>c</color>d", "a|*c|d"},
                   Case{"a<color=red><b>c</b></color>", "a|b:*c"}, Case{"<sprite name=\"coin\"> 5", "(picture)| 5"},
                   Case{"<sprite name=\"tin\">", "<sprite name=\"tin\">"}, Case{"a<i>b</i>", "a<i>b</i>"},
                   Case{"1 < 2 > 0", "1 < 2 > 0"}, Case{"<color=nocolour>x", "<color=nocolour>x"},
                   Case{"<size=-3>x</size>", "<size=-3>x</size>"}, Case{"a<", "a<"}, Case{"", ""}})
        EXPECT_EQ(Describe(c.Text), c.Runs) << c.Text;
    EXPECT_EQ(Describe("a<b>c", TextLayout::Unlimited, {.Size = 20, .HasTags = false}), "a<b>c");
}

TEST_F(TextTest, BreaksLinesBetweenWordsAndWithinThoseThatAreTooLong)
{
    float width = Words.Width("one two", 20) + 8;
    struct Case {
        const char *Text, *Lines;
    };
    for (Case c : {Case{"one two", "one two"}, Case{"one two three", "one two/three"}, Case{"one\ntwo", "one/two"},
                   Case{"one <b>two</b> three", "one |b:two/three"}, Case{"a b c d ", "a b c d"}})
        EXPECT_EQ(Describe(c.Text, width), c.Lines);

    TextLayout long_(Words, "Ünwahrscheinlichkeitsgrößenordnung", {.Size = 20}, 90);
    EXPECT_GT(long_.LineCount(), 2);
    EXPECT_LE(long_.Size().X, 90);
    std::string together;
    for (const TextLayout::Run& run : long_.Runs())
        together += run.Text;
    EXPECT_EQ(together, "Ünwahrscheinlichkeitsgrößenordnung");
}

TEST_F(TextTest, MeasuresWhatItCovers)
{
    TextLayout one(Words, "Energy", {.Size = 20}), large(Words, "Energy", {.Size = 40}),
        two(Words, "Energy\n", {.Size = 20});
    EXPECT_NEAR(large.Size().X, 2 * one.Size().X, 0.01f);
    EXPECT_NEAR(two.Size().Y, 2 * one.Size().Y, 0.01f);
    EXPECT_NEAR(TextLayout(Words, "", {.Size = 20}).Size().Y, one.Size().Y, 0.01f);
    TextStyle right{.Size = 20, .Alignment = TextAlignment::Right};
    EXPECT_NEAR(TextLayout(Words, "Energy", right, 300).Area().Right(), 300, 0.01f);
    EXPECT_EQ(Words.CharactersWithin("äöü", 20, Words.Width("äö", 20) + 1), 2);
}

TEST_F(TextTest, TakesLettersOfOtherScriptsFromASecondFont)
{
    // Letters that no font has are all as wide as the box that stands for them.
    const float box = Words.Width("\uE123", 20);
    EXPECT_NE(Words.Width("東", 20), box);
    EXPECT_FLOAT_EQ(Words.Width("Ada 東京!", 20),
                    Words.Width("Ada ", 20) + Words.Width("東京", 20) + Words.Width("!", 20));
    EXPECT_EQ(Words.CharactersWithin("a東京b", 20, Words.Width("a東京", 20) + 1), 3);
}

TEST_F(TextTest, ALineOfAnyLengthIsDrawn)
{
    std::string long_;
    while (long_.size() < 5000)
        long_ += "Wide letters ";
    const TextLayout layout(Words, long_, {.Size = 60});
    std::size_t bytes = 0;
    for (const TextLayout::Run& run : layout.Runs())
        bytes += run.Text.size();
    EXPECT_EQ(bytes, long_.size());
    EXPECT_NO_THROW(Engine.Graphics.BeginFrame().Draw(layout, {0, 100}, Colors::White));
    EXPECT_NO_THROW(Words.Pixels(Engine.Graphics.List().Pictures(), long_, 60, false)) << "cut at the device's limit";
}

TEST_F(TextTest, SmallLettersKeepTheirTails)
{
    // They reach a row below what the font gives as its height.
    EXPECT_EQ(Words.Pixels(Engine.Graphics.List().Pictures(), "gpy", 12, false).Height, 15);
}
