#pragma once
#include <string>
#include <vector>

// Of a compiled environment or place, the addresses of all pictures that it needs; nothing of other records. Throws
// std::runtime_error, naming the file, when a list of points does not make a shape, or a shop would have nothing to
// sell.
std::vector<std::string> PicturesNeededBy(const std::string& recordType, const std::string& record,
                                          const std::string& file);
