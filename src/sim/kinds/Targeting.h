#pragma once
#include "data/DesignRecords.h"
#include "schema/types_generated.h"

namespace QvSim
{

using Data::FactionFilterFlags;
using Data::SubjectFilterFlags;
using Data::TargetConditionalFilterFlags;

// Whom an ability or an impact is meant for.
struct Targeting {
    SubjectFilterFlags Subjects{};
    FactionFilterFlags Factions{};
    TargetConditionalFilterFlags Conditionals{};

    Targeting() = default;
    Targeting(SubjectFilterFlags subjects, FactionFilterFlags factions, TargetConditionalFilterFlags conditionals)
        : Subjects(subjects), Factions(factions), Conditionals(conditionals)
    {
    }
    explicit Targeting(const Data::TargetingData* data); // without a record: nobody
};

} // namespace QvSim
