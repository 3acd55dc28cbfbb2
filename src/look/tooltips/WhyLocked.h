#pragma once
#include <functional>
#include <string>

class Button;

// A locked button that is pressed says what it waits for.
void SayWhyLocked(Button& button, std::function<std::string()> why); // no words: it says nothing

// Words above a button, for as long as it takes to read them; longer where nobody looks for them. They go with the
// screen on which the button stands.
void ShowNoteAbove(const Button& button, const std::string& words, float seconds = 3);
