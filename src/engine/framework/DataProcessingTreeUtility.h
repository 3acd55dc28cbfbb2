#pragma once
#include "engine/framework/DataProcessingTree.h"
#include "engine/scene/SceneObject.h"

// A component that adds work items to the node that stands for its object.
template <class TData>
class IDataProcessingTreeCollector
{
public:
    virtual ~IDataProcessingTreeCollector() = default;
    virtual void CollectDataProcessingTreeNodes(SceneObject& root, DataProcessingTree<TData>& tree,
                                                typename DataProcessingTree<TData>::Node& parentNode) = 0;
};

// Collects the items of all collectors on an object and below, in tree order. Objects without any have no node.
template <class TData>
std::unique_ptr<DataProcessingTree<TData>> CollectDataProcessingTree(SceneObject& root)
{
    using Tree = DataProcessingTree<TData>;
    using Node = typename Tree::Node;

    auto tree = std::make_unique<Tree>(false);
    const std::function<void(SceneObject&, const std::function<Node&()>&)> collect =
        [&](SceneObject& object, const std::function<Node&()>& getNode) {
            for (auto* collector : object.GetAll<IDataProcessingTreeCollector<TData>>())
                collector->CollectDataProcessingTreeNodes(root, *tree, getNode());
            for (const auto& child : object.Children()) {
                Node* made = nullptr; // when something below needs it
                collect(*child, [&]() -> Node& {
                    if (!made)
                        made = &tree->CreateBlankNode(getNode(), -1, false);
                    return *made;
                });
            }
        };
    collect(root, [&]() -> Node& { return tree->RootNode(); });
    return tree;
}
