#pragma once

class Container;

// Binds what the views of a battle need: their pools and factories, and the effects that they share.
void BindArenaViews(Container& arena);
