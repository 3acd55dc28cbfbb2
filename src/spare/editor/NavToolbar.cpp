#include "spare/editor/NavToolbar.h"

#include "editor/bars/Bar.h"

void QvEd::AddNavToolbar(SceneObject& screen, const ReactiveProperty<NavTool>& activeTool)
{
    SceneObject& bar = AddBar(screen, "Nav", Anchor::UpperLeft, {12, -128}, BarShape::Column);
    AddChoice(bar, "Add Point", nullptr, activeTool, NavTool::Add);
    AddChoice(bar, "Connect", nullptr, activeTool, NavTool::Connect);
    AddChoice(bar, "Erase", nullptr, activeTool, NavTool::Erase);
}
