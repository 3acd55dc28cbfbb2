#pragma once
#include <functional>
#include <string>

class SceneObject;

// How to build an object tree: adds children and components and sets their fields. Running it again makes a copy.
struct Template {
    std::string Name; // of the new object
    std::function<void(SceneObject& object)> Build;

    explicit operator bool() const { return Build != nullptr; }
};
