#pragma once
#include "engine/loop/Engine.h"
#include <SDL.h>
#include <csignal>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

extern char** environ;

// A display that nobody sees, on which engines open their windows for as long as this lives, and a real mouse on it.
class VirtualDisplay
{
public:
    VirtualDisplay()
    {
        if (std::system("command -v Xvfb xdotool > /dev/null") != 0)
            return;
        int ends[2];
        if (pipe(ends) != 0)
            return;
        const std::string out = std::to_string(ends[1]);
        // It would begin anew whenever its last window closes, and refuse the next one meanwhile.
        const char* arguments[] = {"Xvfb",    "-noreset", "-displayfd",  out.c_str(),
                                   "-screen", "0",        "1600x900x24", nullptr};
        const bool runs =
            posix_spawnp(&_process, "Xvfb", nullptr, nullptr, const_cast<char**>(arguments), environ) == 0;
        close(ends[1]);
        std::string number;
        char character;
        while (runs && read(ends[0], &character, 1) == 1 && character != '\n')
            number += character;
        close(ends[0]);
        if (number.empty())
            return;
        _driverBefore = std::getenv("SDL_VIDEODRIVER") ? std::getenv("SDL_VIDEODRIVER") : "";
        setenv("DISPLAY", (":" + number).c_str(), 1);
        setenv("SDL_VIDEODRIVER", "x11", 1);
        _isThere = true;
    }
    ~VirtualDisplay()
    {
        if (_isThere)
            setenv("SDL_VIDEODRIVER", _driverBefore.c_str(), 1);
        if (_process > 0) {
            kill(_process, SIGTERM);
            waitpid(_process, nullptr, 0);
        }
    }
    VirtualDisplay(const VirtualDisplay&) = delete;

    bool IsThere() const { return _isThere; } // false on machines without Xvfb and xdotool

    void MoveMouse(const Engine& game, Vector2 place) const
    {
        int left = 0;
        int top = 0;
        SDL_GetWindowPosition(game.Window.Handle(), &left, &top);
        const int x = int(place.X), y = int(game.Screen.Size().Y - place.Y);
        Tell("mousemove " + std::to_string(left + x) + " " + std::to_string(top + y));
        Await([x, y](int atX, int atY, Uint32) { return atX == x && atY == y; });
    }
    void PressButton() const
    {
        Tell("mousedown 1");
        Await([](int, int, Uint32 buttons) { return buttons != 0; });
    }
    void ReleaseButton() const
    {
        Tell("mouseup 1");
        Await([](int, int, Uint32 buttons) { return buttons == 0; });
    }

private:
    // The display tells the window, which may take a while.
    template <class Condition>
    static void Await(Condition hasArrived)
    {
        for (int tries = 0; tries < 2000; ++tries, usleep(5000)) {
            int x = 0, y = 0;
            SDL_PumpEvents();
            if (const Uint32 buttons = SDL_GetMouseState(&x, &y); hasArrived(x, y, buttons))
                return;
        }
        throw std::runtime_error("The mouse does not arrive");
    }
    static void Tell(const std::string& command)
    {
        if (std::system(("xdotool " + command).c_str()) != 0)
            throw std::runtime_error("xdotool " + command);
    }

    pid_t _process = 0;
    std::string _driverBefore;
    bool _isThere = false;
};
