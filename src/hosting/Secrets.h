#pragma once
#include <string>
#include <string_view>

// Random texts that nobody can guess, and the form in which the services remember secrets.
std::string NewSecret(std::size_t length, std::string_view alphabet);
std::string NewToken();
std::string NewAllocationId(); // 8-4-4-4-12 lower-case hexadecimal digits
std::string Hash(std::string_view secret);
