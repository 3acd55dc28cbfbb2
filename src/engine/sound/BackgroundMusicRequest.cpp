#include "engine/sound/BackgroundMusicRequest.h"

#include "engine/container/Container.h"

void BackgroundMusicRequest::Inject(Container& services)
{
    _musicManager = &services.Get<MusicManager>();
}

void BackgroundMusicRequest::OnEnable()
{
    if (Clip)
        _lens = _musicManager->RequestMusicLens(Clip, Priority);
}

void BackgroundMusicRequest::OnDisable()
{
    if (_lens)
        std::exchange(_lens, {})->Finish();
}
