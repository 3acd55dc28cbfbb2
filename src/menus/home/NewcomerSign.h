#pragma once
class Button;

// The face of who could join the team or is stronger than somebody in it, in a golden disc over the corner of the way
// there.
void AddNewcomerSign(Button& toTheLoadout);
