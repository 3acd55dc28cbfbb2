/*
 * Simulates links between a host and his clients with a clock of its own. Both ends share one
 * State: Put places an event on a wire with the time at which it is due, Take hands it over once
 * the clock has got there, and Advance moves the clock. A link that closes takes no more messages,
 * but what is already on its wires can still be taken, the news of its end last. The ends hold the
 * State by shared pointer, so they may outlive the VirtualNetwork.
 */
#include "online/connection/VirtualNetwork.h"

#include <algorithm>

namespace
{
using Kind = ConnectionEvent::Kind;
constexpr double FirstRetry = 0.05; // as something else soon follows each message

// What is on its way in one direction, in order.
struct Wire {
    struct Item {
        double Due;
        ConnectionEvent Event;
    };
    std::deque<Item> Items;
    // Due time of the newest item; no later one may be due before it.
    double LastDue = 0;
};

// The way between the host and one client.
struct Link {
    LinkId Id;
    std::string PlayerId;
    Wire ToHost;
    Wire ToClient;
    // Below 0 as long as the cable is in, otherwise the time at which it was pulled.
    double PulledAt = -1;
    bool IsOpen = true;
};
} // namespace

struct VirtualNetwork::State {
    // Random and Now must stay the first two members, since the constructor of VirtualNetwork
    // fills them by position.
    SeededRandom Random;
    Weather Now;
    double Time = 0;
    std::string HostPlayer;
    bool HasHost = false;
    Wire HostsOwn;                            // what the host hears about himself
    std::vector<std::shared_ptr<Link>> Links; // those on which something can still arrive at the host
    LinkId LastLink = 0;

    void Put(Wire& wire, ConnectionEvent event)
    {
        double due = Time + Now.Delay + Now.Jitter * Random.NextUnit();
        // Each loss doubles the wait. With a Delay of 0.1, the first retry adds 0.25 and the
        // second 0.5, so a message lost twice at time 10 is due at 10.85, without jitter. Loss
        // must stay well below 1 for this to end.
        for (double retry = FirstRetry + 2 * Now.Delay; Random.NextUnit() < Now.Loss; retry *= 2)
            due += retry;
        // A message due at 10.2 behind one due at 10.85 waits until 10.85 too, which keeps the
        // order.
        wire.LastDue = std::max(wire.LastDue, due);
        wire.Items.push_back({wire.LastDue, std::move(event)});
    }
    std::optional<ConnectionEvent> TakeDue(Wire& wire) const
    {
        // Due times don't fall along a wire, so if the first item is not due, none is.
        if (wire.Items.empty() || wire.Items.front().Due > Time)
            return {};
        ConnectionEvent event = std::move(wire.Items.front().Event);
        wire.Items.pop_front();
        return event;
    }
    void Close(Link& link, Kind atClient, std::string why = {})
    {
        // Whoever closes first decides what the client hears; later calls change nothing, so each
        // end is told once.
        if (!std::exchange(link.IsOpen, false))
            return;
        Put(link.ToHost, {Kind::Left, link.Id});
        Put(link.ToClient, {atClient, 0, std::move(why)});
    }
    void CloseHost()
    {
        HasHost = false;
        for (const auto& link : Links)
            Close(*link, Kind::Left);
    }
    Link* Find(LinkId id)
    {
        const auto found = std::ranges::find(Links, id, [](const auto& link) { return link->Id; });
        return found == Links.end() ? nullptr : found->get();
    }
};

namespace
{
using State = VirtualNetwork::State;

class HostEnd final : public IConnection
{
public:
    explicit HostEnd(std::shared_ptr<State> state) : _state(std::move(state)) {}
    ~HostEnd() override { Close(); }

    // Drops the message without a word if the link is unknown, closed or pulled.
    void Send(LinkId to, std::string message) override
    {
        Link* link = _state->Find(to);
        if (link && link->IsOpen && link->PulledAt < 0)
            _state->Put(link->ToClient, {Kind::Message, 0, std::move(message)});
    }
    void Drop(LinkId id) override
    {
        if (Link* link = _state->Find(id))
            _state->Close(*link, Kind::Left);
    }
    // One event at a time, nothing when none is due. Order holds within a link, but not between
    // links: those who joined earlier are heard first.
    std::optional<ConnectionEvent> Take() override
    {
        if (auto own = _state->TakeDue(_state->HostsOwn))
            return own;
        for (const auto& link : _state->Links)
            if (auto event = _state->TakeDue(link->ToHost))
                return event;
        return {};
    }
    void Close() override
    {
        // Without this flag, destroying an end that was closed before would also shut out a host
        // started since on the same State.
        if (!std::exchange(_hasClosed, true))
            _state->CloseHost();
    }
    bool HasClosed() const override { return _hasClosed; }

private:
    std::shared_ptr<State> _state;
    bool _hasClosed = false;
};

class ClientEnd final : public IConnection
{
public:
    ClientEnd(std::shared_ptr<State> state, std::shared_ptr<Link> link)
        : _state(std::move(state)), _link(std::move(link))
    {
    }
    ~ClientEnd() override { Close(); }

    void Send(LinkId, std::string message) override
    {
        if (_link->IsOpen && _link->PulledAt < 0)
            _state->Put(_link->ToHost, {Kind::Message, _link->Id, std::move(message)});
    }
    void Drop(LinkId) override {}
    std::optional<ConnectionEvent> Take() override { return _state->TakeDue(_link->ToClient); }
    void Close() override { _state->Close(*_link, Kind::Left); }
    // True as soon as either side has closed, even if the client has not taken the last event yet.
    bool HasClosed() const override { return !_link->IsOpen; }

private:
    std::shared_ptr<State> _state;
    // Shared, as Advance may forget the link while the client still has events to take from it.
    std::shared_ptr<Link> _link;
};
} // namespace

VirtualNetwork::VirtualNetwork(std::int32_t seed, Weather weather)
    : _state(std::make_shared<State>(SeededRandom(seed), weather))
{
}
VirtualNetwork::~VirtualNetwork() = default;

std::unique_ptr<IConnection> VirtualNetwork::Host(const std::string& playerId)
{
    _state->HostPlayer = playerId;
    _state->HasHost = true;
    // Replaces whatever an earlier host left here, and is due at once, without the weather.
    _state->HostsOwn.Items = {{_state->Time, {Kind::Opened, 0, playerId}}}; // before anybody can join
    return std::make_unique<HostEnd>(_state);
}

std::unique_ptr<IConnection> VirtualNetwork::Join(const std::string& playerId)
{
    const auto link = std::make_shared<Link>(++_state->LastLink, playerId);
    if (_state->HasHost) {
        _state->Links.push_back(link);
        _state->Put(link->ToClient, {Kind::Opened, 0, playerId});
        _state->Put(link->ToHost, {Kind::Joined, link->Id, playerId});
    } else {
        // Such a link is not added to Links; the client alone holds it, to hear of the failure.
        link->IsOpen = false;
        _state->Put(link->ToClient, {Kind::Failed, 0, "There is no host."});
    }
    return std::make_unique<ClientEnd>(_state, link);
}

void VirtualNetwork::Advance(double seconds)
{
    _state->Time += seconds;
    for (const auto& link : _state->Links)
        if (link->PulledAt >= 0 && _state->Time - link->PulledAt >= SilenceThatEndsLink)
            _state->Close(*link, Kind::Failed, "Nothing was heard for too long.");
    // A closed link stays until the host has taken everything from it, including the news that the
    // client left.
    std::erase_if(_state->Links, [](const auto& link) { return !link->IsOpen && link->ToHost.Items.empty(); });
}

void VirtualNetwork::Break(const std::string& playerId)
{
    // The clients of a broken host hear that he left; he himself hears of a failure.
    if (playerId == _state->HostPlayer) {
        _state->CloseHost();
        _state->Put(_state->HostsOwn, {Kind::Failed, 0, "It broke."});
    }
    for (const auto& link : _state->Links)
        if (link->PlayerId == playerId)
            _state->Close(*link, Kind::Failed, "It broke.");
}

void VirtualNetwork::Pull(const std::string& playerId)
{
    // Messages already on their way still arrive, as only new ones are refused. A second pull
    // starts the silence anew.
    for (const auto& link : _state->Links)
        if (link->PlayerId == playerId && link->IsOpen)
            link->PulledAt = _state->Time;
}
