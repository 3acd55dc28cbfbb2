#pragma once
#include <string>
#include <typeinfo>

// What the code calls a class, for messages: "QvSim::Nexus".
std::string TypeName(const std::type_info& type);
// The same without its namespace: "Nexus".
std::string ShortTypeName(const std::type_info& type);
