#include "engine/animation/PlayableDirectorUtility.h"
#include <algorithm>
#include <stdexcept>

PlayableDirectorSequenceConfig
PlayableDirectorSequenceConfig::WithDirectorsOrNull(::SequencingMode mode, std::initializer_list<Timeline*> directors)
{
    PlayableDirectorSequenceConfig config{directors, mode};
    std::erase(config.Directors, nullptr);
    return config;
}

PlayableDirectorUtility::PlayableDirectorUtility(std::vector<GroupConfig> groups)
{
    for (GroupConfig& config : groups) {
        if (config.SequenceConfig.SequencingMode != SequencingMode::SelectInOrder)
            throw std::invalid_argument("This group of timelines chooses in an unknown way.");
        if (Find(config.Id))
            throw std::invalid_argument("There are two groups of timelines for the same state.");
        for (Timeline* director : config.SequenceConfig.Directors) {
            director->PlaysOnAwake = config.OverridePlayOnAwake.value_or(director->PlaysOnAwake);
            director->End = config.OverrideDirectorWrapMode.value_or(director->End);
            director->Source = config.OverrideDirectorUpdateMode.value_or(director->Source);
            if (std::ranges::find(_allDirectors, director) == _allDirectors.end())
                _allDirectors.push_back(director);
        }
        _groups.push_back({config.Id, std::move(config.SequenceConfig.Directors)});
    }
    ClearActiveDirector();
}

const PlayableDirectorUtility::Group* PlayableDirectorUtility::Find(NameKey groupId) const
{
    const auto group = std::ranges::find(_groups, groupId, &Group::Id);
    return group == _groups.end() ? nullptr : &*group;
}

Timeline* PlayableDirectorUtility::GetCanPlay(NameKey groupId) const
{
    const Group* group = Find(groupId);
    return group && !group->Directors.empty() ? group->Directors[group->TimesSelected % group->Directors.size()]
                                              : nullptr;
}

void PlayableDirectorUtility::Play(NameKey groupId, bool evaluateInstantly)
{
    Timeline* director = GetCanPlay(groupId);
    if (!director)
        throw std::invalid_argument("There is no timeline to play for this state.");
    ++std::ranges::find(_groups, groupId, &Group::Id)->TimesSelected;
    SetActiveDirector(groupId, *director);
    director->Time = 0;
    director->Play();
    if (evaluateInstantly)
        director->Evaluate();
}

bool PlayableDirectorUtility::TryPlay(NameKey groupId)
{
    if (!GetCanPlay(groupId))
        return false;
    Play(groupId);
    return true;
}

void PlayableDirectorUtility::SetActiveDirector(NameKey groupId, Timeline& director)
{
    if (std::ranges::find(_allDirectors, &director) == _allDirectors.end())
        throw std::invalid_argument("This timeline belongs to somebody else.");
    _currentlyPlaying = {&director, groupId};
    for (Timeline* other : _allDirectors)
        other->Object().SetActive(other == &director);
}

std::optional<PlayableDirectorUtility::PlayingDirectorInfo>
PlayableDirectorUtility::TryGetCurrentlyPlayingInfo(NameKey groupId) const
{
    return _currentlyPlaying && _currentlyPlaying->GroupId == groupId ? _currentlyPlaying : std::nullopt;
}

void PlayableDirectorUtility::Stop()
{
    if (_currentlyPlaying)
        _currentlyPlaying->PlayableDirector->Stop();
}

void PlayableDirectorUtility::ClearActiveDirector()
{
    Stop();
    _currentlyPlaying.reset();
    for (Timeline* director : _allDirectors)
        director->Object().SetActive(false);
}

void PlayableDirectorUtility::Reset()
{
    for (Group& group : _groups)
        group.TimesSelected = 0;
    for (Timeline* director : _allDirectors)
        director->Time = 0;
    ClearActiveDirector();
}
