#pragma once
#include <chrono>
#include <deque>
#include <functional>
#include <memory>
#include <string>

class TlsSocket;

// Both ends of a match's connection, game and relay: whole messages in order over a WebSocket. Whoever says nothing, or
// takes nothing, for too long is gone, and so is who takes less than is sent to him.
class WebSocketPipe : public std::enable_shared_from_this<WebSocketPipe>
{
public:
    static constexpr std::size_t MostQueuedBytes = 4 * 1024 * 1024;

    WebSocketPipe(std::shared_ptr<TlsSocket> socket, std::chrono::milliseconds mostSilence);
    virtual ~WebSocketPipe();

    // Both call back when the other side has agreed, or with the reason why it has not; then the pipe runs.
    using Agreed = std::function<void(const std::string& refusal)>;
    void Accept(const std::string& httpHead, Agreed agreed);
    void Ask(const std::string& host, const std::string& path, const std::string& token, Agreed agreed);

    void Push(std::string message);
    void CloseWhenSent();
    void Break(std::string why);                // at once
    bool IsBroken() const { return _isBroken; } // by this side

protected:
    virtual void OnMessage(std::string_view message) = 0;
    virtual void OnEnd(const std::string& why) = 0; // once
    virtual void OnQueue(std::ptrdiff_t) {}         // so many bytes of memory more wait to be taken, or fewer

private:
    using Time = std::chrono::steady_clock::time_point;
    struct Wire; // Boost's WebSocket, and slow to compile

    void Run();
    void Read();
    void Write();
    void Watch();
    void Ping(bool wantsAnswer); // one at a time, and it waits behind the messages
    bool MayBeLost();            // what was just said: the network has lost something lately, or isn't known yet
    void FollowUp(std::size_t count);
    void SayGoodbye();
    void End(const std::string& why);
    void NoteLife() { _heard = std::chrono::steady_clock::now(); }
    void NoteOffer(); // of something for the other side to take
    void NoteTaken();

    const std::unique_ptr<Wire> _wire;
    const std::chrono::milliseconds _mostSilence;
    std::deque<std::string> _queue;
    std::size_t _queuedBytes = 0;
    Time _heard;
    Time _taken;
    Time _lastLoss = std::chrono::steady_clock::now();
    std::uint32_t _lost = 0;
    int _offered = 0;
    bool _isPinging = false;
    bool _isClosing = false;
    bool _isBroken = false;
    bool _hasEnded = false;
};
