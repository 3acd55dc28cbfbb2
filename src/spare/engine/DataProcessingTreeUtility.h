#pragma once
#include "base/TypeName.h"
#include "engine/scene/SceneObject.h"
#include "spare/engine/DataProcessingTree.h"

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

// Tells where a node comes from, for whoever looks for a fault. The path begins with the ancestor, if there is one, and
// goes on from the component's object upwards.
template <class TData>
std::string GetNodeNameForDataAndComponent(const TData& data, const Component& component,
                                           const SceneObject* rootAncestor = nullptr)
{
    const std::string text = ToText(data);
    const std::string type = ShortTypeName(typeid(data));
    std::string path = rootAncestor ? rootAncestor->Name : component.Object().Name;
    for (const SceneObject* object = &component.Object(); rootAncestor && object && object != rootAncestor;
         object = object->Parent())
        path += "/" + object->Name;
    return Format("Node with data '{0}'{1}from Component '{2}' on SceneObject '{3}'", text,
                  text == type ? " " : " of type '" + type + "' ", ShortTypeName(typeid(component)), path);
}
