#pragma once
#include <string>

// Shows a page in the device's browser. Takes http and https only, and never goes through a shell.
bool OpenLink(const std::string& address);
