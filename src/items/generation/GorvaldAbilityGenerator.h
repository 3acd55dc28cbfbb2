#pragma once
#include "data/QvDataLibrary.h"

// Rolls the abilities that a Gorvald comes with.
class GorvaldAbilityGenerator
{
public:
    explicit GorvaldAbilityGenerator(const Data::QvDataLibrary& library) : _library(library) {}

    // Resource ids, as many as the Gorvald has slots if its pool has that many at this level.
    std::vector<std::string> GenerateAbilitiesForGorvald(std::string_view resourceId, int level) const;

private:
    const Data::QvDataLibrary& _library;
};
