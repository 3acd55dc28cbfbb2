#pragma once
#include "base/Fields.h"

#include <string>
#include <vector>

class SceneObject;

constexpr float CreditsWidth = 900;

struct CreditsItem {
    std::string type; // group, heading, headingSmall, name, image or padding
    std::vector<std::string> value;

    using Fields = FieldsOf<&CreditsItem::type, &CreditsItem::value>;
};

struct CreditsList {
    std::vector<CreditsItem> credits;

    using Fields = FieldsOf<&CreditsList::credits>;
};

// Adds them below each other. Throws std::runtime_error for an item that is none of these.
void AddCredits(SceneObject& column, const CreditsList& list);
