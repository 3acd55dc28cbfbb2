#pragma once
#include "base/Text.h"

#include <memory>
#include <optional>
#include <stdexcept>
#include <vector>

// An ordered tree of work items. Processors walk it, an item before those below it, and keep their place: what is added
// behind it meanwhile is met on the way. Items can be released once they are processed; CleanUpReleasedNodes then takes
// them out, and their nodes are used again.
template <class TData>
class DataProcessingTree
{
public:
    class Node
    {
    public:
        std::optional<TData> Data; // none: a blank node, which only holds others together
        bool DoReleaseAfterProcessed = false;

        Node* ParentNode() const { return _parent; }
        const std::vector<Node*>& ChildNodes() const { return _children; }
        int SiblingIndex() const { return _siblingIndex; } // -1 without a parent
        bool IsReleased() const { return _isReleased; }
        void Release() { _isReleased = true; } // no processor hands it out any more
        std::string ToString() const { return Data ? Format("Node with data '{0}'", *Data) : "Node with no data"; }

    private:
        friend DataProcessingTree;
        Node* _parent = nullptr;
        std::vector<Node*> _children;
        int _siblingIndex = -1;
        bool _isReleased = false;
    };

    // One walk. Reset it before its node is cleaned up.
    class DataProcessor
    {
    public:
        explicit DataProcessor(DataProcessingTree& tree) : _tree(tree) {}
        Node* Next(); // or null: nothing is left for now
        void Reset() { _current = nullptr; }

    private:
        DataProcessingTree& _tree;
        Node* _current = nullptr;
    };

    explicit DataProcessingTree(bool releaseRootAfterProcessed = true)
    {
        _root.DoReleaseAfterProcessed = releaseRootAfterProcessed;
    }
    DataProcessingTree(const DataProcessingTree&) = delete;

    Node& RootNode() { return _root; }
    // At this index among the children, or counted from the end: -1 is the last place.
    Node& CreateBlankNode(Node& parent, int insertAtIndex = -1, bool releaseAfterProcessed = true);
    Node& CreateNodeWithData(TData data, Node& parent, int insertAtIndex = -1, bool releaseAfterProcessed = true)
    {
        Node& node = CreateBlankNode(parent, insertAtIndex, releaseAfterProcessed);
        node.Data = std::move(data);
        return node;
    }
    DataProcessor CreateDataNodeProcessor() { return DataProcessor(*this); }
    // Takes out released nodes that hold no others.
    void CleanUpReleasedNodes() { CleanUp(_root); }

private:
    void CleanUp(Node& node);
    static void Renumber(Node& parent)
    {
        for (std::size_t i = 0; i < parent._children.size(); ++i)
            parent._children[i]->_siblingIndex = static_cast<int>(i);
    }
    static void PassOver(Node& node)
    {
        if (!node.Data && node.DoReleaseAfterProcessed)
            node.Release();
    }
    static Node* After(Node& node);

    Node _root;
    std::vector<std::unique_ptr<Node>> _nodes;
    std::vector<Node*> _free;
};

template <class TData>
auto DataProcessingTree<TData>::CreateBlankNode(Node& parent, int insertAtIndex, bool releaseAfterProcessed) -> Node&
{
    const int count = static_cast<int>(parent._children.size());
    const int index = insertAtIndex < 0 ? insertAtIndex + count + 1 : insertAtIndex;
    if (index < 0 || index > count)
        throw std::out_of_range("This node has no such place for a child.");
    if (_free.empty())
        _free.push_back(_nodes.emplace_back(std::make_unique<Node>()).get());
    Node& node = *_free.back();
    _free.pop_back();
    node._parent = &parent;
    node._isReleased = false;
    node.DoReleaseAfterProcessed = releaseAfterProcessed;
    parent._children.insert(parent._children.begin() + index, &node);
    Renumber(parent);
    return node;
}

template <class TData>
void DataProcessingTree<TData>::CleanUp(Node& node)
{
    for (Node* child : node._children)
        CleanUp(*child);
    const std::size_t removed = std::erase_if(node._children, [this](Node* child) {
        if (!child->_isReleased || !child->_children.empty())
            return false;
        child->Data.reset();
        _free.push_back(child);
        return true;
    });
    if (removed > 0)
        Renumber(node);
}

template <class TData>
auto DataProcessingTree<TData>::After(Node& node) -> Node*
{
    PassOver(node);
    if (!node._children.empty())
        return node._children.front();
    for (Node* left = &node; Node* parent = left->_parent; left = parent) {
        PassOver(*parent);
        const auto next = static_cast<std::size_t>(left->_siblingIndex + 1);
        if (next < parent->_children.size())
            return parent->_children[next];
    }
    return nullptr;
}

template <class TData>
auto DataProcessingTree<TData>::DataProcessor::Next() -> Node*
{
    for (Node* node = _current ? After(*_current) : &_tree._root; node; node = After(*node)) {
        if (!node->Data || node->_isReleased)
            continue;
        if (node->DoReleaseAfterProcessed)
            node->Release();
        return _current = node;
    }
    return nullptr;
}
