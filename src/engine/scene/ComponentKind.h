#pragma once
#include "engine/scene/Component.h"

// What the engine knows about a class of components, so that hooks nobody wrote cost nothing.
struct ComponentKind {
    bool Updates;
    bool LateUpdates;
    bool NeedsRect; // the class says `static constexpr bool NeedsRect = true;`
    int LiveList;   // number of its list in Hooks::Live, or -1

    template <class T>
    static const ComponentKind Of;

    template <class T>
    static int LiveListOf()
    {
        static const int number = _liveLists++;
        return number;
    }

private:
    template <class T>
    static constexpr bool SaysNeedsRect()
    {
        return requires { T::NeedsRect; };
    }
    template <class T>
    static constexpr int FindLiveList()
    {
        if constexpr (requires { typename T::Listed; })
            return LiveListOf<typename T::Listed>();
        else
            return -1;
    }
    static inline int _liveLists = 0;
};

template <class T>
const ComponentKind ComponentKind::Of{
    .Updates = !std::is_same_v<decltype(&T::Update), void (Component::*)()>,
    .LateUpdates = !std::is_same_v<decltype(&T::LateUpdate), void (Component::*)()>,
    .NeedsRect = SaysNeedsRect<T>(),
    .LiveList = FindLiveList<T>(),
};
