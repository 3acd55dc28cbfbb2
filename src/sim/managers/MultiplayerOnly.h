#pragma once
#include <algorithm>
#include <vector>

namespace QvSim
{

// Map objects that are held back until a second player comes in by network. Equal ones are held once.
template <class Entity>
class MultiplayerOnly
{
public:
    void Add(const typename Entity::Config& config)
    {
        if (std::ranges::find(_configs, config) == _configs.end())
            _configs.push_back(config);
    }

    void Clear() { _configs.clear(); }

    template <class Manager>
    std::vector<Entity*> SpawnAll(Manager& manager) // those that find room; none is held any more
    {
        std::vector<Entity*> spawned;
        for (const typename Entity::Config& config : _configs)
            if (Entity* entity = manager.Spawn(config))
                spawned.push_back(entity);
        _configs.clear();
        return spawned;
    }

private:
    std::vector<typename Entity::Config> _configs;
};

} // namespace QvSim
