#pragma once
#include "base/Clock.h"
#include "online/connection/IConnection.h"

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <set>

// A connection that outlives those under it. When one breaks, the next one goes to the same place, and whoever talks
// over it notices no more than a silence. Both ends number what they say, and keep it until the other one has it.
class LastingConnection final : public IConnection
{
public:
    static constexpr double HostsSeconds = 10; // to come back in: his friends stand still meanwhile
    static constexpr double ClientsSeconds = 30;

    // Opens a connection to the place that is kept for this device.
    using Open = std::function<std::unique_ptr<IConnection>()>;
    LastingConnection(Open open, bool isHost, const Clock& clock);
    ~LastingConnection() override;

    void Send(LinkId to, std::string message) override;
    void Drop(LinkId link) override;
    std::optional<ConnectionEvent> Take() override;
    void Close() override;
    bool HasClosed() const override { return !_present || _present->HasClosed(); }
    bool IsCutOff() const override { return _lostSince.has_value(); }

private:
    // What is between this device and another one.
    struct Link {
        std::uint32_t Said = 0; // how many messages
        std::uint32_t Heard = 0;
        std::deque<std::string> Kept = {}; // the latest that were said: the other one may not have them
        std::size_t KeptBytes = 0;
        bool SaysAgain = false;               // as soon as the other one has told what he has
        std::optional<double> AwaySince = {}; // the other one
    };
    using Links = std::map<LinkId, Link>;

    void Hear(ConnectionEvent event);
    void HearOpened(ConnectionEvent event);
    void HearMessage(LinkId id, std::string_view message);
    void HearWhatHeHas(LinkId id, Link& link, std::uint32_t count);
    void TellWhatIsHere(LinkId id, const Link& link);
    void BeginAnew(LinkId id, Link& link); // what was lost is said again
    void NoteAway(LinkId id, Link& link);
    void NoteBack(LinkId id, Link& link);
    void Lose(std::string why); // this device's own connection
    void End(Links::iterator link, std::string why);
    void LookAtTheClock();

    const Open _open;
    const bool _isHost;
    const Clock& _clock;
    std::unique_ptr<IConnection> _present; // none between two tries
    bool _hasOpened = false;
    std::optional<double> _lostSince;
    double _backSince = 0; // from when on the others can be heard again
    double _nextTry = 0;
    std::set<LinkId> _named; // who still has a place, since the last try
    Links _links;
    std::deque<ConnectionEvent> _events; // to be taken
};
