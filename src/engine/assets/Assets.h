#pragma once
#include "base/Catalogue.h"
#include "base/Clock.h"
#include "engine/draw/Picture.h"
#include "engine/sound/AudioClip.h"
#include "reactive/Task.h"
#include <deque>
#include <functional>
#include <map>
#include <string>
#include <string_view>

// Everything that the game loads, by the addresses of its catalogue. What was loaded stays until it is released.
//     sprite.Picture = assets.Get<Picture>("SlugIcons/slug_cat");
//     PicturePtr map = co_await assets.Load<Picture>(address, Token());
// T is Picture, AudioClip, or std::string for texts, records and other bytes.
class Assets
{
public:
    explicit Assets(std::string contentFolder); // throws when it has no catalogue

    // What carries the label, in the order of the catalogue; nothing for an unknown label.
    std::vector<const Catalogue::Entry*> Locations(std::string_view label, Catalogue::Kind kind) const
    {
        return _catalogue.Labelled(label, kind);
    }
    const Catalogue& Contents() const { return _catalogue; }

    // At once. An unknown address gives none and a line in the log. Throws when the file cannot be used.
    template <class T>
    std::shared_ptr<const T> Get(std::string_view address);

    // Ends in a later step of the frame loop; an unknown address gives none. Fails when the file cannot be used.
    template <class T>
    Task<std::shared_ptr<const T>> Load(std::string address, CancelToken token = {});

    // Forgets it. Who still holds it keeps it.
    void Release(std::string_view address);

    // Ends what waits, also what is asked for meanwhile, until the time is over or mayGoOn says no. The loop calls it.
    void FinishLoads(const Clock& clock, double seconds, const std::function<bool()>& mayGoOn);
    bool IsLoading() const { return !_waiting.empty(); }

    // Cancels what waits. For an owner who goes while it loads: whatever waited runs on now, not when the store goes.
    void CancelLoads();

    // Whether an address made from data stays within the store: it has no ".." and does not begin with "/".
    static bool IsSafe(std::string_view address);

private:
    template <class T>
    using Loaded = std::map<std::string, std::shared_ptr<const T>, std::less<>>;

    template <class T>
    std::shared_ptr<const T> Find(std::string_view address); // none when it is unknown
    template <class T>
    std::shared_ptr<const T> Read(const Catalogue::Entry& entry);
    std::string ReadFile(const Catalogue::Entry& entry) const;

    std::string _folder;
    Catalogue _catalogue;
    std::tuple<Loaded<std::string>, Loaded<Picture>, Loaded<AudioClip>> _loaded;
    std::deque<std::function<void()>> _waiting;
};
