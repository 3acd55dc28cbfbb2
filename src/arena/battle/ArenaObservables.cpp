#include "arena/battle/ArenaObservables.h"

#include "arena/battle/ArenaGameTimer.h"
#include "encounters/ArenaConfig.h"
#include "engine/container/Container.h"

ArenaObservables::ArenaObservables()
{
    _isPauseMenuRaised.Subscribe([this] { PublishSummaryOnceFinished(); });
    _isPerformingMatchEndSequence.Subscribe([this] { PublishSummaryOnceFinished(); });
}

void ArenaObservables::Inject(Container& services)
{
    _gameTimer = &services.Get<IReadOnlyArenaGameTimer>();
    const auto* battle = services.Find<const ArenaConfig>();
    _waitsForNobody = battle && battle->IsNetworkBattle;
}

void ArenaObservables::SetPauseMenuRaised(bool isRaised)
{
    _isPauseMenuRaised.Set(isRaised);
    PauseIfNeeded();
}

void ArenaObservables::SetFieldCovered(bool isCovered)
{
    if (std::exchange(_isFieldCovered, isCovered) != isCovered)
        PauseIfNeeded();
}

void ArenaObservables::PauseIfNeeded()
{
    _isSimPaused.Set((_isPauseMenuRaised.Value() || _isFieldCovered) && !_waitsForNobody);
}

void ArenaObservables::TryEndGame(::GameOverOutcome outcome)
{
    if (_isGameOver.Value())
        return;
    _outcome = outcome;
    _isGameOver.Set(true);
    _gameOverOutcome.Publish(outcome);
    PublishSummaryOnceFinished();
}

GameSummary ArenaObservables::GenerateSummary(::GameOverOutcome outcome) const
{
    return {outcome, _gameTimer->ElapsedSecondsFloat()};
}

void ArenaObservables::PublishSummaryOnceFinished()
{
    if (_hasPublishedSummary || !_isGameOver.Value() || _isPauseMenuRaised.Value() ||
        _isPerformingMatchEndSequence.Value())
        return;
    _hasPublishedSummary = true;
    _gameOverAndEndSequenceFinished.Publish(GenerateSummary(_outcome));
    _gameOverAndEndSequenceFinished.Complete();
}
