#include "engine/ProcessorTime.h"
#include "engine/TestEngine.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/TextField.h"

#include <gtest/gtest.h>

namespace
{
struct OneField {
    explicit OneField(int greatestLength)
    {
        Engine.Scenes.Open("Test", [](Scene&) {}).AddObject("Canvas", [&](SceneObject& canvas) {
            canvas.Add<ScreenCanvas>();
            Field = &canvas.AddChild("Field").Add<TextField>();
            Field->GreatestLength = greatestLength;
        });
    }

    ::Engine Engine{TestOptions()};
    TextField* Field = nullptr;
};
} // namespace

// A code that somebody mends in the middle.
TEST(TextField, TakesNothingMoreWhenItIsFull)
{
    const OneField code(6);
    TextField& field = *code.Field;
    field.OnTyped("PÖND12");
    for (int i = 0; i < 3; ++i)
        field.OnKey(Key::Left);
    field.OnTyped("XY");
    EXPECT_EQ(field.Get(), "PÖND12");
    field.OnKey(Key::Backspace);
    field.OnTyped("\nXY");
    EXPECT_EQ(field.Get(), "PÖXD12");
}

TEST(TextField, TakesTheBeginningOfABookThatIsPasted)
{
    std::string letters, blanks(1000000, ' ');
    for (int i = 0; i < 300000; ++i)
        letters += "と";
    for (const int greatestLength : {1000, 6})
        for (const std::string& book : {letters, blanks}) {
            const OneField one(greatestLength);
            one.Field->OnTyped("ab");
            one.Field->OnKey(Key::Left);
            const double start = ProcessorTime();
            one.Field->OnTyped(book);
            EXPECT_LT(ProcessorTime() - start, 100 * SlownessOfTests);
            EXPECT_EQ(one.Field->Length(), greatestLength);
            EXPECT_TRUE(one.Field->Get().starts_with("a" + book.substr(0, 3)));
            EXPECT_TRUE(one.Field->Get().ends_with("b"));
        }
}
