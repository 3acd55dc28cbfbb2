#pragma once
#include "encounters/ArenaEncounterGenerationService.h"
#include "encounters/CampaignProgress.h"
#include "profile/ProfileInterface.h"
#include "profile/saves/LocalSaveManager.h"

namespace Data
{
class ContentFolder;
}

// Somebody new to the game, for the tools and tests that tune the campaign: owns what the battles won so far have
// given, and takes the best of it along. Their save lies in a folder of its own and goes with them, so there is one at
// a time.
class CampaignPlayer
{
public:
    // The seed decides what is rolled: equal players get equal things.
    CampaignPlayer(const Data::ContentFolder& content, const Data::QvDataLibrary& library, std::int32_t seed);
    ~CampaignPlayer();

    ILocalProfile& Profile() const { return _profile; }
    QvSim::EncounterSetup Meet(const Data::LevelSetupData& level) const;
    QvSim::EncounterSetup Meet(const Data::WorldZoneData& zone) const;
    void Win(const Data::LevelSetupData& level);
    void Win(const Data::WorldZoneData& zone);

private:
    struct Folder {
        Folder();
        ~Folder();
        std::string Before, Path;
    };
    QvSim::EncounterSetup Request(ArenaConfig battle) const;
    void Equip();

    const Data::ContentFolder& _content;
    const Data::QvDataLibrary& _library;
    const Folder _folder;
    Clock _clock{Clock::Run::Stepped};
    FrameWaits _frames{_clock};
    IProfileAnalytics _reports;
    LocalSaveManager _save{_frames};
    LocalProfile _profile{_save.Data()};
    ProfileInterface _operations{_profile, _save, _library, _reports, _frames};
    ArenaEncounterGenerationService _encounters{_library};
    ItemInstanceFactory _items{_library};
};
