/*
 * Builds the nav toolbar in a test editor and checks that choosing Nav/Connect reaches the
 * caller's tool property.
 */
#include "editor/TestEditor.h"
#include "spare/editor/NavToolbar.h"

#include <gtest/gtest.h>

TEST(NavToolbar, ChoosesOneTool)
{
    TestEditor editor;
    const ReactiveProperty<QvEd::NavTool> tool;
    AddNavToolbar(editor.Player.Find("Editor/Safe"), tool);
    editor.Player.Wait();
    editor.Choose({"Nav/Connect"});
    EXPECT_EQ(tool.Value(), QvEd::NavTool::Connect);
}
