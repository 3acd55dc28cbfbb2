#pragma once

// Trained slugs were sent out.
struct ArenaEvent_SlugPenSpawned {
};
