#pragma once
#include <string>
#include <vector>

class Dropdown;
class Preferences;

inline const std::string NoChoice = "None";

// The choice is "None" or one of the values, and remembered. Without one it is the first value, or "None" where that is
// a choice like any other.
void RememberChoice(Dropdown& dropdown, const std::vector<std::string>& values, Preferences& preferences,
                    const std::string& key, bool allowNone = false);
std::string ChosenIn(const Dropdown& dropdown); // empty for "None"
