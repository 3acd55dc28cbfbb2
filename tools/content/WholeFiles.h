#pragma once
#include <string>

// Throw std::runtime_error when a file is cut short or damaged, as after a full disk, though the game would still open
// it; and when a picture has parts that it would leave out.
void ExpectWholeSvg(const std::string& svg);
void ExpectWholeSound(const std::string& sound); // WAV or Opus
