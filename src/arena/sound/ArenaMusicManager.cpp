#include "arena/sound/ArenaMusicManager.h"

#include "arena/battle/ArenaConfig.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/sound/MusicManager.h"

namespace
{
constexpr int Priority = 1;
}

void ArenaMusicManager::Start()
{
    const std::string& id = _services->Get<const ArenaConfig>().Setup.BackgroundAudioID;
    if (!id.empty())
        Play("Music/" + id).Forget();
}

Task<> ArenaMusicManager::Play(std::string address)
{
    const AudioClipPtr clip = co_await _services->Get<Assets>().Load<AudioClip>(address, Token());
    if (clip)
        _services->Get<MusicManager>().RequestMusicLens(clip, Priority)->AsDisposable().AddTo(*this);
}
