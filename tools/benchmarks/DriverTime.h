#pragma once

// What the graphics driver takes on the thread that draws, for new pictures. This program answers the game's calls into
// SDL's renderer itself: it measures those that make and fill textures, and leaves out those that show a frame.
struct DriverTime {
    static double Milliseconds();     // processor time since the start
    static double TextureMegabytes(); // that the game holds now
};

// Of this thread, so that a busy machine makes little difference.
double ThreadMilliseconds();
