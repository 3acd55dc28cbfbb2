#pragma once
#include "engine/container/Template.h"
#include <unordered_map>
#include <vector>

// The templates that are found by address or label instead of being named in code.
class Templates
{
public:
    void Add(std::string address, Template made, std::vector<std::string> labels = {});
    const Template* Find(const std::string& address) const;
    // Addresses, oldest first.
    const std::vector<std::string>& Labelled(const std::string& label) const;

private:
    std::unordered_map<std::string, Template> _byAddress;
    std::unordered_map<std::string, std::vector<std::string>> _byLabel;
};
