#pragma once
#include "engine/text/TextLayout.h"

// Cuts a text into runs of one look, without places yet, and adds what its links lead to. A line break is a run of its
// own: "\n".
std::vector<TextLayout::Run> ReadTags(Fonts& fonts, std::string_view text, const TextStyle& style,
                                      std::vector<std::string>& links);
