#include "online/connection/WebSocketPipe.h"

#include "online/connection/RelayFrame.h"
#include "online/connection/TlsSocket.h"
#include "online/session/SessionMessage.h"

#include <boost/asio/post.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http/parser.hpp>
#include <boost/beast/websocket/stream.hpp>

namespace
{
namespace asio = boost::asio;
namespace beast = boost::beast;
using Error = TlsSocket::Error;

// The socket as Boost's WebSocket wants to see it.
struct Stream {
    using executor_type = TlsSocket::Tcp::socket::executor_type;

    std::shared_ptr<TlsSocket> Socket;

    executor_type get_executor() const { return Socket->Executor(); }

    // A TlsSocket copies what it calls back, and Boost's can only be moved.
    template <class Handler>
    static TlsSocket::Done Once(Handler&& handler)
    {
        using Kept = std::decay_t<Handler>;
        return [kept = std::make_shared<Kept>(std::forward<Handler>(handler))](Error error, std::size_t count) {
            Kept handler_ = std::move(*kept);
            handler_(error, count);
        };
    }
    template <class Buffers, class Handler>
    auto async_read_some(const Buffers& buffers, Handler&& handler)
    {
        const auto begin = [socket = Socket](auto&& then, const Buffers& into) {
            asio::mutable_buffer first;
            for (auto each = asio::buffer_sequence_begin(into);
                 first.size() == 0 && each != asio::buffer_sequence_end(into); ++each)
                first = *each;
            socket->Read(first.data(), first.size(), Once(std::forward<decltype(then)>(then)));
        };
        return asio::async_initiate<Handler, void(Error, std::size_t)>(begin, handler, buffers);
    }
    template <class Buffers, class Handler>
    auto async_write_some(const Buffers& buffers, Handler&& handler)
    {
        const auto begin = [socket = Socket](auto&& then, const Buffers& from) {
            std::string bytes(std::min<std::size_t>(asio::buffer_size(from), 16 * 1024), '\0'); // one record of TLS
            asio::buffer_copy(asio::buffer(bytes), from);
            socket->WriteSome(std::move(bytes), Once(std::forward<decltype(then)>(then)));
        };
        return asio::async_initiate<Handler, void(Error, std::size_t)>(begin, handler, buffers);
    }
};

// What is lost on the way is said again as soon as something later arrives; if nothing does, only after a fifth of a
// second or much more. Messages of a match are rare, so a few empty ones follow each, after so many milliseconds each.
constexpr int Followers[] = {20, 20, 40, 80};
constexpr std::chrono::minutes WithoutLoss{1}; // after which they are spared

std::ptrdiff_t MemoryOf(const std::string& message)
{
    return static_cast<std::ptrdiff_t>(sizeof message + message.size());
}

// What Boost calls to end it: at once, and when both sides have said goodbye.
void beast_close_socket(Stream& stream)
{
    stream.Socket->Close();
}
template <class Handler>
void async_teardown(beast::role_type, Stream& stream, Handler&& handler)
{
    stream.Socket->Close();
    asio::post(stream.get_executor(), beast::bind_front_handler(std::forward<Handler>(handler), Error()));
}
} // namespace

struct WebSocketPipe::Wire {
    beast::websocket::stream<Stream, false> Socket;
    asio::steady_timer Timer{Socket.get_executor()};
    asio::steady_timer Following{Socket.get_executor()};
    beast::flat_buffer Buffer = {};
};

WebSocketPipe::WebSocketPipe(std::shared_ptr<TlsSocket> socket, std::chrono::milliseconds mostSilence)
    : _wire(new Wire{beast::websocket::stream<Stream, false>(Stream{std::move(socket)})}), _mostSilence(mostSilence)
{
    using Timeout = beast::websocket::stream_base::timeout;
    auto& wire = _wire->Socket;
    wire.set_option(Timeout{std::chrono::seconds(5), beast::websocket::stream_base::none(), false});
    wire.read_message_max(MostMessageBytes + RelayFrameHead + MessageNumberHead);
    wire.binary(true);
    wire.auto_fragment(false);
    wire.control_callback([this](auto, auto) { NoteLife(); });
}

WebSocketPipe::~WebSocketPipe() = default;

void WebSocketPipe::Accept(const std::string& httpHead, Agreed agreed)
{
    beast::http::request_parser<beast::http::empty_body> asked;
    Error ignored;
    asked.put(asio::buffer(httpHead), ignored);
    _wire->Socket.async_accept(asked.get(), [self = shared_from_this(), agreed = std::move(agreed)](Error error) {
        if (!error)
            self->Run();
        agreed(error ? error.message() : "");
    });
}

void WebSocketPipe::Ask(const std::string& host, const std::string& path, const std::string& token, Agreed agreed)
{
    _wire->Socket.set_option(beast::websocket::stream_base::decorator([token](beast::websocket::request_type& request) {
        request.set(beast::http::field::authorization, "Bearer " + token);
    }));
    _wire->Socket.async_handshake(host, path, [self = shared_from_this(), agreed = std::move(agreed)](Error error) {
        if (!error)
            self->Run();
        agreed(error ? error.message() : "");
    });
}

void WebSocketPipe::Run()
{
    _wire->Socket.next_layer().Socket->CloseNever();
    NoteLife();
    Read();
    Watch();
}

// ---------------------------------------------------------------- what is said

void WebSocketPipe::Push(std::string message)
{
    if (_hasEnded || _isClosing)
        return;
    _queuedBytes += message.size();
    OnQueue(MemoryOf(message));
    _queue.push_back(std::move(message));
    if (_queuedBytes > MostQueuedBytes)
        Break("it does not keep up");
    else if (_queue.size() == 1)
        Write();
}

void WebSocketPipe::Write()
{
    NoteOffer();
    _wire->Socket.async_write(asio::buffer(_queue.front()), [self = shared_from_this()](Error error, std::size_t) {
        self->NoteTaken();
        self->_queuedBytes -= self->_queue.front().size();
        self->OnQueue(-MemoryOf(self->_queue.front()));
        self->_queue.pop_front();
        if (error)
            self->End(error.message());
        else if (!self->_queue.empty())
            self->Write();
        else if (self->_isClosing)
            self->SayGoodbye();
        else if (self->MayBeLost())
            self->FollowUp(0);
    });
}

bool WebSocketPipe::MayBeLost()
{
    const Time now = std::chrono::steady_clock::now();
    const std::uint32_t lost = _wire->Socket.next_layer().Socket->TimesRepeated();
    if (std::exchange(_lost, lost) != lost)
        _lastLoss = now;
    return now - _lastLoss < WithoutLoss;
}

void WebSocketPipe::FollowUp(std::size_t count)
{
    if (count == std::size(Followers))
        return;
    _wire->Following.expires_after(std::chrono::milliseconds(Followers[count])); // and no longer for the last message
    _wire->Following.async_wait([self = shared_from_this(), count](Error error) {
        if (error || self->_hasEnded || !self->_queue.empty())
            return;
        self->Ping(false);
        self->FollowUp(count + 1);
    });
}

void WebSocketPipe::Ping(bool wantsAnswer)
{
    if (_isClosing || std::exchange(_isPinging, true))
        return;
    NoteOffer();
    const auto sent = [self = shared_from_this()](Error) {
        self->NoteTaken();
        self->_isPinging = false;
    };
    if (wantsAnswer)
        _wire->Socket.async_ping({}, sent);
    else
        _wire->Socket.async_pong({}, sent);
}

// ---------------------------------------------------------------- what is heard

void WebSocketPipe::Read()
{
    _wire->Socket.async_read(_wire->Buffer, [self = shared_from_this()](Error error, std::size_t) {
        if (error)
            return self->End(error.message());
        self->NoteLife();
        const auto bytes = self->_wire->Buffer.cdata();
        self->OnMessage({static_cast<const char*>(bytes.data()), bytes.size()});
        self->_wire->Buffer.consume(bytes.size());
        if (!self->_hasEnded)
            self->Read();
    });
}

void WebSocketPipe::NoteOffer()
{
    if (_offered++ == 0)
        _taken = std::chrono::steady_clock::now();
}

void WebSocketPipe::NoteTaken()
{
    --_offered;
    _taken = std::chrono::steady_clock::now();
}

void WebSocketPipe::Watch()
{
    _wire->Timer.expires_after(_mostSilence / 5);
    _wire->Timer.async_wait([self = shared_from_this()](Error) {
        if (self->_hasEnded)
            return;
        const Time now = std::chrono::steady_clock::now();
        if (now - self->_heard > self->_mostSilence)
            return self->Break("nothing was heard for too long");
        if (self->_offered > 0 && now - self->_taken > self->_mostSilence)
            return self->Break("it takes nothing");
        self->Ping(true);
        self->Watch();
    });
}

// ---------------------------------------------------------------- the end

void WebSocketPipe::CloseWhenSent()
{
    if (std::exchange(_isClosing, true) || _hasEnded)
        return;
    if (_queue.empty())
        SayGoodbye();
}

void WebSocketPipe::SayGoodbye()
{
    NoteOffer();
    _wire->Socket.async_close(beast::websocket::close_code::normal,
                              [self = shared_from_this()](Error) { self->End("closed"); });
}

void WebSocketPipe::Break(std::string why)
{
    _isBroken = true;
    // Not inside whoever sends: he may be walking through his connections.
    asio::post(_wire->Socket.get_executor(), [self = shared_from_this(), why = std::move(why)] {
        self->_wire->Socket.next_layer().Socket->Close();
        self->End(why);
    });
}

void WebSocketPipe::End(const std::string& why)
{
    if (std::exchange(_hasEnded, true))
        return;
    _wire->Timer.cancel();
    _wire->Following.cancel();
    OnEnd(why);
}
