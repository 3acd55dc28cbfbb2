/*
 * Keeps templates under unique addresses and lists, for each label, the addresses that carry it.
 */
#include "engine/container/Templates.h"

void Templates::Add(std::string address, Template made, std::vector<std::string> labels)
{
    // This comes before the labels, so a duplicate address throws and leaves them unchanged.
    if (!_byAddress.emplace(address, std::move(made)).second)
        throw std::logic_error("Two templates are called '" + address + "'");
    for (const std::string& label : labels)
        _byLabel[label].push_back(address);
}

const Template* Templates::Find(const std::string& address) const
{
    auto found = _byAddress.find(address);
    // Later adds don't move it: an unordered_map keeps its elements in place.
    return found == _byAddress.end() ? nullptr : &found->second;
}

const std::vector<std::string>& Templates::Labelled(const std::string& label) const
{
    static const std::vector<std::string> none;
    auto found = _byLabel.find(label);
    return found == _byLabel.end() ? none : found->second;
}
