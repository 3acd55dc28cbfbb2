#include "hud/battle/BattlePace.h"

#include "arena/battle/ArenaObservables.h"
#include "engine/container/Container.h"
#include "engine/loop/Engine.h"

void BattlePace::Inject(Container& services)
{
    _battle = &services.Get<ArenaObservables>();
    _engine = &services.Get<Engine>();
    Disposable([engine = _engine] { engine->Clock.TimeScale = 1; }).AddTo(*this); // it may be left while it is paused
    _battle->IsSimPaused().Subscribe([this] { Follow(); }).AddTo(*this);
    _battle->IsGameOver().Subscribe([this] { Follow(); }).AddTo(*this);
}

void BattlePace::Follow()
{
    const bool isPaused = _battle->IsSimPaused().Value();
    _engine->Clock.TimeScale = isPaused ? 0 : 1;
    _pace.Dispose();
    if (isPaused)
        _pace = _engine->RequestRest()->AsDisposable().AddTo(*this);
    else if (!_battle->IsGameOver().Value())
        _pace = _engine->RequestLight()->AsDisposable().AddTo(*this);
}
