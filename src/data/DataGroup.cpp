/*
 * Keeps the log's header out of the `DataGroup` template, whose lookup reports empty keys through
 * here.
 */
#include "data/DataGroup.h"

#include "base/Log.h"

void Data::LogMissingKey()
{
    Log::Error("Missing key value");
}
