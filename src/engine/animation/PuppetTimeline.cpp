#include "engine/animation/PuppetTimeline.h"

// Hands the timeline's present time to the puppet found above it.
void PuppetTimeline::Evaluate()
{
    if (!_puppet)
        _puppet = Object().GetAbove<Puppet>();
    _puppet->Show(_motion, Time);
}
