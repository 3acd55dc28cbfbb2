#pragma once
class Button;

// The face of a slug that could join the team, in a golden disc over the corner of the way there.
void AddNewcomerSign(Button& toTheLoadout);
