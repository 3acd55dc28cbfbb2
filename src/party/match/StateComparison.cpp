#include "party/match/StateComparison.h"

#include "base/Files.h"
#include "base/Json.h"
#include "base/Log.h"
#include "online/messages/Heard.h"
#include "party/match/MPStateCheck.h"
#include "sim/battles/BattleFiles.h"

using namespace QvSim;

namespace
{
constexpr std::int64_t FramesBetweenHashes = 15;
constexpr std::int64_t FramesUntilState = 10;
constexpr std::size_t PieceSize = 32'000;
constexpr std::size_t MostState = 16'000'000; // of a host who means well
constexpr std::size_t MostHashes = 1000;

std::string ToText(const std::vector<StateField>& state)
{
    std::string text;
    for (const StateField& field : state)
        text += field.Name + '\t' + field.Value + '\n';
    return text;
}

std::vector<StateField> ToState(const std::string& text)
{
    std::vector<StateField> state;
    for (std::size_t start = 0; start < text.size();) {
        const std::size_t end = std::min(text.find('\n', start), text.size());
        const std::size_t tab = std::min(text.find('\t', start), end);
        state.push_back({text.substr(start, tab - start), text.substr(std::min(tab + 1, end), end - tab - 1)});
        start = end + 1;
    }
    return state;
}
} // namespace

StateComparison::StateComparison(Battle& battle, MPStateCheck& check, bool isHost)
    : _battle(battle), _check(check), _isHost(isHost)
{
    check.OnWantedState.Subscribe([this](std::int64_t frame) { _wantedAfter = frame; }).AddTo(_ties);
    isHost ? ListenAsHost() : ListenAsClient();
}

void StateComparison::ListenAsHost()
{
    _check.OnDifference
        .Subscribe([this](std::int64_t frame) {
            if (std::exchange(_hasReported, true))
                return;
            Log::Error(Format("Another device plays another battle, at the latest since frame {0}", frame));
            _check.WantStateClientRpc(_battle.Frame + FramesUntilState);
        })
        .AddTo(_ties);
    _check.OnExplanation
        .Subscribe([this](const std::string& difference) {
            if (_wantedAfter != 0)
                WriteDown(difference);
            _wantedAfter = 0;
        })
        .AddTo(_ties);
}

void StateComparison::ListenAsClient()
{
    _check.OnHostsHash
        .Subscribe([this](std::int64_t frame, std::uint64_t hash) {
            if (frame > _battle.Frame && _hostsHashes.size() < MostHashes)
                _hostsHashes[frame] = hash;
        })
        .AddTo(_ties);
    _check.OnHostsState
        .Subscribe([this](const std::string& piece, bool isLast) {
            if (_hostsState.size() < MostState)
                _hostsState += piece;
            _isHostsStateWhole = isLast;
            Explain();
        })
        .AddTo(_ties);
}

void StateComparison::AfterFrame()
{
    if (!_isHost)
        CompareHash();
    else if (_battle.Frame % FramesBetweenHashes == 0)
        _check.TellHashClientRpc(_battle.Frame, FullStateHash(_battle.World()));

    if (_battle.Frame != _wantedAfter)
        return;
    _ownState = ReadState(_battle.World());
    if (_isHost)
        TellState();
    else
        Explain();
}

void StateComparison::CompareHash()
{
    const auto told = _hostsHashes.find(_battle.Frame);
    if (told == _hostsHashes.end())
        return;
    if (told->second != FullStateHash(_battle.World()) && !std::exchange(_hasReported, true))
        _check.ReportDifferenceServerRpc(_battle.Frame);
    _hostsHashes.erase(_hostsHashes.begin(), std::next(told));
}

void StateComparison::TellState()
{
    const std::string text = ToText(*_ownState);
    for (std::size_t start = 0; start < text.size(); start += PieceSize)
        _check.TellStateClientRpc(text.substr(start, PieceSize), start + PieceSize >= text.size());
}

// As soon as both states are there.
void StateComparison::Explain()
{
    if (!_ownState || !_isHostsStateWhole)
        return;
    const std::string difference = FirstDifference(ToState(ToText(*_ownState)), ToState(_hostsState));
    _ownState.reset();
    _hostsState.clear();
    if (difference.empty()) // this one has the same as the host: it was somebody else
        return;
    WriteDown(difference);
    _check.ExplainServerRpc(difference);
}

void StateComparison::WriteDown(const std::string& difference)
{
    const std::string file = Files::PlayerFolder() + "/different_match.json";
    Files::Write(file, WriteJson(ToBattleFile(_battle)));
    Log::Error(Format("Two devices play different battles. After frame {0} the first difference is: {1}. The match "
                      "is written down in {2}",
                      _wantedAfter, Heard{difference}, file));
}
