#pragma once
#include "engine/animation/NameKey.h"
#include "engine/animation/Timeline.h"
#include <initializer_list>
#include <optional>

enum class SequencingMode { SelectInOrder };

// Timelines that show the same state of a figure, and how it is chosen which one plays.
struct PlayableDirectorSequenceConfig {
    std::vector<Timeline*> Directors;
    ::SequencingMode SequencingMode = SequencingMode::SelectInOrder;

    // Leaves out those that do not exist: a single timeline that may be missing becomes a list of one or none.
    static PlayableDirectorSequenceConfig WithDirectorsOrNull(::SequencingMode mode,
                                                              std::initializer_list<Timeline*> directors);
};

// Plays the states of a figure. Each state is a group of timelines on objects of their own, which take turns; only the
// one that was started last is active. It borrows them, and outlives none.
class PlayableDirectorUtility
{
public:
    struct GroupConfig {
        PlayableDirectorSequenceConfig SequenceConfig;
        NameKey Id;
        std::optional<bool> OverridePlayOnAwake{};
        std::optional<Timeline::AtEnd> OverrideDirectorWrapMode{};
        std::optional<Timeline::TimeSource> OverrideDirectorUpdateMode{};
    };
    struct PlayingDirectorInfo {
        Timeline* PlayableDirector;
        NameKey GroupId;
    };

    // Throws std::invalid_argument for a group that is there twice, or that chooses in an unknown way.
    explicit PlayableDirectorUtility(std::vector<GroupConfig> groups);

    Timeline* GetCanPlay(NameKey groupId) const;                 // the one that plays next; none: the group can't play
    void Play(NameKey groupId, bool evaluateInstantly = false);  // throws std::invalid_argument if it can't
    bool TryPlay(NameKey groupId);                               // whether it could
    void SetActiveDirector(NameKey groupId, Timeline& director); // throws std::invalid_argument for a foreign one
    void Stop();                                                 // what played last stays active and is still told
    void ClearActiveDirector();                                  // nothing is active
    void Reset(); // as it was at first: each group begins with its first timeline again

    const std::optional<PlayingDirectorInfo>& CurrentlyPlayingInfo() const { return _currentlyPlaying; }
    std::optional<PlayingDirectorInfo> TryGetCurrentlyPlayingInfo(NameKey groupId) const; // if that is this group's
    const std::vector<Timeline*>& AllDirectors() const { return _allDirectors; }          // each once

private:
    struct Group {
        NameKey Id;
        std::vector<Timeline*> Directors;
        unsigned TimesSelected = 0;
    };
    const Group* Find(NameKey groupId) const;

    std::vector<Group> _groups;
    std::vector<Timeline*> _allDirectors;
    std::optional<PlayingDirectorInfo> _currentlyPlaying;
};
