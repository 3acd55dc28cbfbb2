#pragma once
#include <map>
#include <string>
#include <unordered_set>

// What their operator may want to know of the services' last minute. A line for each call would fill his disk.
class Tally final
{
public:
    void NotePlayer(const std::string& player) { _players.insert(player); }
    void NoteRefusal(const std::string& why) { ++_refusals[why]; } // in words of our own: nothing that a peer has sent
    std::string Take(std::size_t matches);                         // a line, or nothing. Counts anew from here

private:
    std::unordered_set<std::string> _players;
    std::map<std::string, int> _refusals;
};
