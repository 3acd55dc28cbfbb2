#pragma once
#include "data/AssetSource.h"
#include "engine/assets/Assets.h"

// Gives the data loader its files out of the engine's asset store.
class EngineAssetSource final : public Data::AssetSource
{
public:
    explicit EngineAssetSource(Assets& assets) : _assets(assets) {}
    std::vector<std::string> Locations(const std::string& label) override;
    Task<Data::Bytes> Load(const std::string& address) override;

private:
    Assets& _assets;
};
