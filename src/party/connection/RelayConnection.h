#pragma once
#include "online/connection/RelayFrame.h"
#include "online/connection/WebSocketPipe.h"

#include <atomic>
#include <boost/asio/io_context.hpp>
#include <boost/asio/post.hpp>
#include <mutex>

// A match's connection to the relay: the network's thread has a pipe, the main thread the connection, and both have the
// mailbox. Part of ServiceThread.cpp.
struct RelayMailbox {
    std::mutex Mutex;
    std::deque<ConnectionEvent> Events;
    std::atomic<bool> HasClosed = false;

    void Add(ConnectionEvent event)
    {
        const std::lock_guard lock(Mutex);
        Events.push_back(std::move(event));
    }
    void Fail(const std::string& why)
    {
        Add({ConnectionEvent::Kind::Failed, 0, why});
        HasClosed = true;
    }
};

class MatchPipe final : public WebSocketPipe
{
public:
    MatchPipe(std::shared_ptr<TlsSocket> socket, std::shared_ptr<RelayMailbox> mailbox)
        : WebSocketPipe(std::move(socket), MostSilence), _mailbox(std::move(mailbox))
    {
    }

private:
    // A phone that has changed its network hears nothing more. Its match waits ten seconds for it to come back.
    static constexpr std::chrono::seconds MostSilence{4};

    void OnMessage(std::string_view message) override
    {
        if (std::optional<ConnectionEvent> event = ReadRelayFrame(message))
            _mailbox->Add(std::move(*event));
        else
            Break("it talks nonsense");
    }
    void OnEnd(const std::string& why) override { _mailbox->Fail(why); }

    std::shared_ptr<RelayMailbox> _mailbox;
};

class RelayConnection final : public IConnection
{
public:
    // What the network's thread holds; the pipe is there when the connection stands.
    struct Shared {
        std::shared_ptr<RelayMailbox> Incoming = std::make_shared<RelayMailbox>();
        std::shared_ptr<MatchPipe> Pipe;
        bool IsDropped = false;
    };

    RelayConnection(std::shared_ptr<boost::asio::io_context> context, std::shared_ptr<Shared> shared)
        : _context(std::move(context)), _shared(std::move(shared))
    {
    }
    ~RelayConnection() override
    {
        boost::asio::post(*_context, [shared = _shared] {
            shared->IsDropped = true;
            if (shared->Pipe)
                shared->Pipe->CloseWhenSent(); // the last word may be that this device leaves
        });
    }

    void Send(LinkId to, std::string message) override
    {
        Say({ConnectionEvent::Kind::Message, to, std::move(message)});
    }
    void Drop(LinkId link) override { Say({ConnectionEvent::Kind::Left, link}); }
    std::optional<ConnectionEvent> Take() override
    {
        const std::lock_guard lock(_shared->Incoming->Mutex);
        if (_shared->Incoming->Events.empty())
            return {};
        ConnectionEvent event = std::move(_shared->Incoming->Events.front());
        _shared->Incoming->Events.pop_front();
        return event;
    }
    void Close() override
    {
        boost::asio::post(*_context, [shared = _shared] {
            if (shared->Pipe)
                shared->Pipe->CloseWhenSent();
            else
                shared->Incoming->HasClosed = shared->IsDropped = true;
        });
    }
    bool HasClosed() const override { return _shared->Incoming->HasClosed; }

private:
    void Say(const ConnectionEvent& event)
    {
        boost::asio::post(*_context, [shared = _shared, frame = PackRelayFrame(event)]() mutable {
            if (shared->Pipe)
                shared->Pipe->Push(std::move(frame));
        });
    }

    std::shared_ptr<boost::asio::io_context> _context;
    std::shared_ptr<Shared> _shared;
};
