/*
 * Builds data trees by hand and from a scene, and reads them through a processor that hands out
 * data nodes in depth-first order, parents before children. The processor remembers its place
 * between walks, and nodes are released as they are handed out unless they were created to stay.
 * CleanUpReleasedNodes then takes the released ones out of the tree.
 */
#include "engine/scene/Scene.h"
#include "spare/engine/DataProcessingTreeUtility.h"

#include <gtest/gtest.h>

namespace
{
using Tree = DataProcessingTree<std::string>;

std::string Walk(Tree::DataProcessor& processor)
{
    std::string names;
    while (const Tree::Node* node = processor.Next())
        names += *node->Data;
    return names;
}

class Collector final : public Component, public IDataProcessingTreeCollector<std::string>
{
    // The node goes below the parent that the collecting run passes in, which stands for this
    // component's object.
    void CollectDataProcessingTreeNodes(SceneObject&, Tree& tree, Tree::Node& parent) override
    {
        tree.CreateNodeWithData(Object().Name, parent);
    }
};
} // namespace

TEST(DataProcessingTree, AProcessorKeepsItsPlace)
{
    Tree tree(false);
    Tree::Node& root = tree.RootNode();
    Tree::DataProcessor processor = tree.CreateDataNodeProcessor();
    EXPECT_EQ(Walk(processor), "");

    // The last argument keeps this node from being released, and -1 puts it at the end of its
    // siblings.
    Tree::Node& a = tree.CreateNodeWithData("a", root, -1, false);
    tree.CreateNodeWithData("b", a);
    Tree::Node& d = tree.CreateNodeWithData("d", root);
    // Counted from the end, -2 is the place before the last: a, d becomes a, c, d, and d moves to
    // index 2.
    tree.CreateNodeWithData("c", root, -2);
    EXPECT_EQ(d.SiblingIndex(), 2);
    EXPECT_EQ(Walk(processor), "abcd");

    // This lands behind the processor's place and is passed over until a Reset. The nodes e and f
    // lie ahead of it, and e comes first as a child of d.
    tree.CreateNodeWithData("before", root, 0);
    tree.CreateNodeWithData("f", root);
    tree.CreateNodeWithData("e", d);
    EXPECT_EQ(Walk(processor), "ef");
    EXPECT_THROW(tree.CreateBlankNode(root, 9), std::out_of_range);

    processor.Reset();
    EXPECT_EQ(Walk(processor), "beforea"); // all others were released when they were handed out
    processor.Reset();
    tree.CleanUpReleasedNodes();
    ASSERT_EQ(root.ChildNodes().size(), 1u);
    EXPECT_EQ(root.ChildNodes()[0], &a);
    EXPECT_EQ(a.SiblingIndex(), 0);
    EXPECT_TRUE(a.ChildNodes().empty());
}

TEST(DataProcessingTree, MirrorsTheSceneWhereSomethingIsCollected)
{
    Hooks hooks;
    Scene scene("scene", hooks, nullptr);
    SceneObject& root = scene.AddObject("root");
    root.AddChild("empty").AddChild("also empty");
    SceneObject& child = root.AddChild("child");
    child.AddChild("x").Add<Collector>();
    child.AddChild("y").Add<Collector>();
    root.AddChild("z").Add<Collector>();
    const auto tree = CollectDataProcessingTree<std::string>(root);
    // The branch of "empty" holds no collector and gets no node, which leaves child and z.
    ASSERT_EQ(tree->RootNode().ChildNodes().size(), 2u);
    EXPECT_EQ(tree->RootNode().ChildNodes()[0]->ToString(), "Node with no data");
    EXPECT_EQ(tree->RootNode().ChildNodes()[0]->ChildNodes()[1]->ChildNodes()[0]->ToString(), "Node with data 'y'");
    Tree::DataProcessor processor = tree->CreateDataNodeProcessor();
    EXPECT_EQ(Walk(processor), "xyz");

    const Collector& y = *child.Children()[1]->Get<Collector>();
    EXPECT_EQ(GetNodeNameForDataAndComponent(5, y),
              "Node with data '5' of type 'int' from Component 'Collector' on SceneObject 'y'");
    EXPECT_EQ(GetNodeNameForDataAndComponent(5, y, &root),
              "Node with data '5' of type 'int' from Component 'Collector' on SceneObject 'root/y/child'");
}
