#pragma once
#include "data/json/RecordNeeds.h"

// All that a text needs, and all that is wrong with it by itself. `kind` is what catalogue.txt has it checked as;
// empty: it can say anything. Throws std::exception when it can't be read at all.
Data::FileFindings CheckText(const std::string& kind, const std::string& text, const std::string& source);
