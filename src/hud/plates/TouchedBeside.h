#pragma once
#include <initializer_list>

class Input;
class UIRect;

// Whether a finger or the mouse is put down beside all of these: what lies open closes then, and the touch does its own
// work there too.
bool IsTouchedBeside(const Input& input, std::initializer_list<const UIRect*> parts);
