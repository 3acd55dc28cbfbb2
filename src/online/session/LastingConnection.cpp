/*
 * Carries numbered messages over one connection after another, so that a break mended in time
 * loses none of them. Send numbers a message, keeps it, and passes it on if the way is free. Take
 * drives the rest: it looks at the clock, which opens a new connection or gives up, then feeds the
 * present connection's events through Hear into _events. After a break both ends tell how many
 * messages they have heard, and each says again what the other lacks.
 */
#include "online/session/LastingConnection.h"

#include "base/Log.h"
#include "online/messages/Serializer.h"

namespace
{
using Kind = ConnectionEvent::Kind;
constexpr std::uint32_t MessagesBetweenNews = 16;
constexpr std::size_t MostKeptBytes = 4 * 1024 * 1024;
constexpr double SecondsBetweenTries = 0.5;
constexpr double SecondsToBeHeard = 2; // of who came back while this device was cut off itself
constexpr std::uint32_t NoMessage = 0; // how many have been heard follows; messages count from 1

std::string Numbered(std::uint32_t number, const std::string& message)
{
    MessageWriter head;
    head(number);
    return head.Take() + message;
}
} // namespace

LastingConnection::LastingConnection(Open open, bool isHost, const Clock& clock)
    : _open(std::move(open)), _isHost(isHost), _clock(clock), _present(_open())
{
    // A client has one link, 0, to the host. It exists from the start, so Send keeps messages for
    // it even before the connection stands.
    if (!_isHost)
        _links.try_emplace(0);
}

LastingConnection::~LastingConnection()
{
    if (_present)
        _present->Drop(0);
}

void LastingConnection::Close()
{
    if (!_present)
        return;
    _present->Drop(0); // this device leaves for good: its place is free
    _present->Close();
}

void LastingConnection::Drop(LinkId id)
{
    _links.erase(id);
    if (_present)
        _present->Drop(id);
}

void LastingConnection::Send(LinkId to, std::string message)
{
    const auto found = _links.find(to);
    if (found == _links.end())
        return;
    Link& link = found->second;
    std::string numbered = Numbered(++link.Said, message);
    link.KeptBytes += numbered.size();
    link.Kept.push_back(numbered);
    // End erases the link, so neither found nor link may be used after it. A message that isn't
    // sent now stays in Kept and goes out from HearWhatHeHas; if it overtook older ones, the other
    // end would ignore it.
    if (link.KeptBytes > MostKeptBytes)
        End(found, "too much is waiting to be heard there");
    else if (_present && !_lostSince && !link.SaysAgain && !link.AwaySince)
        _present->Send(to, std::move(numbered));
}

std::optional<ConnectionEvent> LastingConnection::Take()
{
    LookAtTheClock();
    // An event from below may leave nothing to report, so the next one is tried. Hear may also
    // reset _present, hence the check in each round.
    while (_events.empty() && _present) {
        std::optional<ConnectionEvent> event = _present->Take();
        if (!event)
            break;
        Hear(std::move(*event));
    }
    if (_events.empty())
        return {};
    ConnectionEvent event = std::move(_events.front());
    _events.pop_front();
    return event;
}

void LastingConnection::Hear(ConnectionEvent event)
{
    if (event.What == Kind::Opened)
        return HearOpened(std::move(event));
    if (event.What == Kind::Failed)
        return Lose(std::move(event.Text));
    if (event.What == Kind::Joined) {
        _named.insert(event.Link);
        // Whoever is named again after a break still has his link and its counts, and isn't
        // announced twice.
        if (_links.try_emplace(event.Link).second)
            _events.push_back(std::move(event));
        return;
    }
    const auto link = _links.find(event.Link);
    if (_isHost && event.Link == 0) { // the relay knows nothing of this match
        _events.push_back({Kind::Failed, 0, "The place of this match is gone."});
        _present.reset();
    } else if (link == _links.end()) {
        return;
    } else if (event.What == Kind::Message) {
        HearMessage(event.Link, event.Text);
    } else if (event.What == Kind::Left) {
        End(link, "");
    } else if (event.What == Kind::Away) {
        NoteAway(event.Link, link->second);
    } else if (event.What == Kind::Back) {
        NoteBack(event.Link, link->second);
    }
}

void LastingConnection::HearOpened(ConnectionEvent event)
{
    if (!std::exchange(_hasOpened, true)) {
        _events.push_back(std::move(event));
        return;
    }
    Log::Information("The connection to the other players stands again.");
    _lostSince.reset();
    _backSince = _clock.RealTime();
    for (auto link = _links.begin(); link != _links.end();) {
        // Steps on first, because End erases the entry. The host ends links not named since the
        // last try, which relies on Joined events coming before Opened.
        const auto present = link++;
        if (_isHost && !_named.contains(present->first))
            End(present, "while this device was cut off");
        else
            BeginAnew(present->first, present->second);
    }
}

// ---------------------------------------------------------------- messages

void LastingConnection::HearMessage(LinkId id, std::string_view message)
{
    Link& link = _links.at(id);
    MessageReader reader(message);
    std::uint32_t number = 0, count = 0;
    if (!reader(number))
        return;
    // Comes before the number is looked at: NoteBack sets SaysAgain, so if this message is a
    // count, HearWhatHeHas answers it at once with what was missed.
    if (link.AwaySince) // he came back while this device was cut off itself
        NoteBack(id, link);
    // With Heard at 5, only message 6 is taken; 5 is a repeat and 8 leaves a gap, so both are
    // ignored.
    if (number == NoMessage) {
        if (reader(count))
            HearWhatHeHas(id, link, count);
    } else if (number == link.Heard + 1) { // others came before, or will be said again
        if (++link.Heard % MessagesBetweenNews == 0)
            TellWhatIsHere(id, link);
        _events.push_back({Kind::Message, id, std::string(reader.Rest())});
    }
}

void LastingConnection::HearWhatHeHas(LinkId id, Link& link, std::uint32_t count)
{
    // The oldest kept message has the number Said - Kept.size() + 1. With 10 said, 7 to 10 kept
    // and a count of 8, 7 and 8 are removed, and 9 and 10 stay.
    while (!link.Kept.empty() && link.Said - link.Kept.size() < count) {
        link.KeptBytes -= link.Kept.front().size();
        link.Kept.pop_front();
    }
    if (std::exchange(link.SaysAgain, false))
        for (const std::string& message : link.Kept)
            _present->Send(id, message);
}

void LastingConnection::TellWhatIsHere(LinkId id, const Link& link)
{
    MessageWriter news;
    news(NoMessage, link.Heard);
    _present->Send(id, news.Take());
}

// ---------------------------------------------------------------- who is there

void LastingConnection::NoteAway(LinkId id, Link& link)
{
    // A second Away must not restart the time after which the link is given up.
    if (link.AwaySince)
        return;
    link.AwaySince = _clock.RealTime();
    _events.push_back({Kind::Away, id});
}

void LastingConnection::BeginAnew(LinkId id, Link& link)
{
    link.SaysAgain = true;
    TellWhatIsHere(id, link);
}

void LastingConnection::NoteBack(LinkId id, Link& link)
{
    BeginAnew(id, link);
    if (std::exchange(link.AwaySince, std::nullopt))
        _events.push_back({Kind::Back, id});
}

void LastingConnection::End(Links::iterator link, std::string why)
{
    const LinkId id = link->first;
    _links.erase(link);
    _events.push_back({Kind::Left, id, std::move(why)});
    if (_present)
        _present->Drop(id);
}

void LastingConnection::Lose(std::string why)
{
    _present.reset();
    if (!_hasOpened) { // there is no place to come back to
        _events.push_back({Kind::Failed, 0, std::move(why)});
        return;
    }
    // Lost at 100.0, the first try is due at once; if that fails at 100.2, the next is due at
    // 100.7. _lostSince stays at the first loss, so failed tries don't extend the limit.
    _nextTry = _clock.RealTime() + SecondsBetweenTries;
    if (_lostSince)
        return;
    Log::Information("The connection to the other players broke, and is opened again: " + why);
    _lostSince = _clock.RealTime();
    _nextTry = *_lostSince;
}

void LastingConnection::LookAtTheClock()
{
    const double now = _clock.RealTime();
    if (_lostSince && now - *_lostSince > (_isHost ? HostsSeconds : ClientsSeconds)) {
        _lostSince.reset();
        // Makes Lose report a final failure instead of planning another try.
        _hasOpened = false;
        return Lose("It did not come back.");
    }
    if (_lostSince && !_present && now >= _nextTry) {
        _named.clear();
        _present = _open();
    }
    // AwaySince runs on while this device is cut off and can't hear a Back, so nobody is given up
    // until the others have had time to be heard.
    if (_lostSince || now - _backSince < SecondsToBeHeard)
        return;
    for (auto link = _links.begin(); link != _links.end();) {
        const auto present = link++;
        const std::optional<double> away = present->second.AwaySince;
        if (away && now - *away > (_isHost ? ClientsSeconds : HostsSeconds))
            End(present, "the connection there broke, and did not come back");
    }
}
