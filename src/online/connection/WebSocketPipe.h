#pragma once
#include "online/connection/RelayFrame.h"
#include "online/session/SessionMessage.h"

#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <deque>
#include <functional>

// Both ends of a match's connection, game and relay: whole messages in order over a WebSocket. Whoever says nothing, or
// takes nothing, for ten seconds is gone, and so is who takes less than is sent to him. Slow to compile: only for the
// files that serve sockets.
class WebSocketPipe : public std::enable_shared_from_this<WebSocketPipe>
{
public:
    using TlsStream = boost::beast::ssl_stream<boost::beast::tcp_stream>;
    static constexpr std::size_t MostQueuedBytes = 4 * 1024 * 1024;
    static constexpr std::chrono::seconds PingEvery{2};
    static constexpr std::chrono::seconds MostSilence{10};

    explicit WebSocketPipe(TlsStream stream) : Socket(std::move(stream)), _timer(Socket.get_executor())
    {
        using Timeout = boost::beast::websocket::stream_base::timeout;
        Socket.set_option(Timeout{std::chrono::seconds(5), boost::beast::websocket::stream_base::none(), false});
        Socket.read_message_max(MostMessageBytes + RelayFrameHead);
        Socket.binary(true);
        Socket.auto_fragment(false);
        Socket.control_callback([this](auto, auto) { NoteLife(); });
    }
    virtual ~WebSocketPipe() = default;

    void Run() // when both sides have shaken hands
    {
        boost::beast::get_lowest_layer(Socket).expires_never();
        NoteLife();
        Read();
        Watch();
    }
    void Push(std::string message)
    {
        if (_hasEnded || _isClosing)
            return;
        _queuedBytes += message.size();
        _queue.push_back(std::move(message));
        if (_queuedBytes > MostQueuedBytes)
            Break("it does not keep up");
        else if (_queue.size() == 1)
            Write();
    }
    void CloseWhenSent()
    {
        if (std::exchange(_isClosing, true) || _hasEnded)
            return;
        if (_queue.empty())
            SayGoodbye();
    }
    void Break(std::string why) // at once
    {
        _isBroken = true;
        // Not inside whoever sends: he may be walking through his connections.
        boost::asio::post(Socket.get_executor(), [self = shared_from_this(), why] {
            boost::beast::get_lowest_layer(self->Socket).close();
            self->End(why);
        });
    }
    bool IsBroken() const { return _isBroken; } // by this side
    bool HasEnded() const { return _hasEnded; }

    boost::beast::websocket::stream<TlsStream> Socket;

protected:
    using Error = boost::beast::error_code;

    virtual void OnMessage(std::string_view message) = 0;
    virtual void OnEnd(const std::string& why) = 0; // once

private:
    void NoteLife() { _heard = std::chrono::steady_clock::now(); }
    void NoteOffer() // of something for the other side to take
    {
        if (_offered++ == 0)
            _taken = std::chrono::steady_clock::now();
    }
    void NoteTaken()
    {
        --_offered;
        _taken = std::chrono::steady_clock::now();
    }
    void Read()
    {
        Socket.async_read(_buffer, [self = shared_from_this()](Error error, std::size_t) {
            if (error) {
                self->End(error.message());
                return;
            }
            self->NoteLife();
            const auto bytes = self->_buffer.cdata();
            self->OnMessage({static_cast<const char*>(bytes.data()), bytes.size()});
            self->_buffer.consume(bytes.size());
            if (!self->_hasEnded)
                self->Read();
        });
    }
    void Write()
    {
        const auto message = boost::asio::buffer(_queue.front());
        NoteOffer();
        Socket.async_write(message, [self = shared_from_this()](Error error, std::size_t) {
            self->NoteTaken();
            self->_queuedBytes -= self->_queue.front().size();
            self->_queue.pop_front();
            if (error)
                self->End(error.message());
            else if (!self->_queue.empty())
                self->Write();
            else if (self->_isClosing)
                self->SayGoodbye();
        });
    }
    void SayGoodbye()
    {
        NoteOffer();
        Socket.async_close(boost::beast::websocket::close_code::normal,
                           [self = shared_from_this()](Error) { self->End("closed"); });
    }
    void Watch()
    {
        _timer.expires_after(PingEvery);
        _timer.async_wait([self = shared_from_this()](Error) {
            if (self->_hasEnded)
                return;
            const auto now = std::chrono::steady_clock::now();
            if (now - self->_heard > MostSilence)
                return self->Break("nothing was heard for too long");
            if (self->_offered > 0 && now - self->_taken > MostSilence)
                return self->Break("it takes nothing");
            self->Ping();
            self->Watch();
        });
    }
    void Ping() // one at a time, and it waits behind the messages
    {
        if (_isClosing || std::exchange(_isPinging, true))
            return;
        NoteOffer();
        Socket.async_ping({}, [self = shared_from_this()](Error) {
            self->NoteTaken();
            self->_isPinging = false;
        });
    }
    void End(const std::string& why)
    {
        if (std::exchange(_hasEnded, true))
            return;
        _timer.cancel();
        OnEnd(why);
    }

    boost::asio::steady_timer _timer;
    boost::beast::flat_buffer _buffer;
    std::deque<std::string> _queue;
    std::size_t _queuedBytes = 0;
    std::chrono::steady_clock::time_point _heard;
    std::chrono::steady_clock::time_point _taken;
    int _offered = 0;
    bool _isPinging = false;
    bool _isClosing = false;
    bool _isBroken = false;
    bool _hasEnded = false;
};
