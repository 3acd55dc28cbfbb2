#pragma once
#include "base/Clock.h"
#include "base/Json.h"
#include "online/services/ServiceRecords.h"
#include "party/connection/ServiceThread.h"
#include "party/services/ServiceFailure.h"
#include "reactive/Task.h"

// Calls the online services as this device's player. Signs in when need be: before its token ends, and when a token is
// not taken any more, after which the call is repeated. Nobody above it has to think of tokens.
class ServiceClient final
{
public:
    // The file keeps the device's secret, by which the player is known; it is made at the first sign-in.
    ServiceClient(ServiceThread& thread, const Clock& clock, std::string deviceFile);

    template <class Answer, class Request>
    Task<Answer> Call(std::string name, Request request, std::string place = "") // any place, or just this one
    {
        const std::string text = co_await Ask(std::move(name), WriteJson(request), true, std::move(place));
        co_return Read<Answer>(text);
    }
    template <class Answer>
    Task<Answer> CallWithoutToken(std::string name)
    {
        const std::string text = co_await Ask(std::move(name), "{}", false, "");
        co_return Read<Answer>(text);
    }

    Task<> SignIn(); // who asks while it runs waits for the same one
    bool IsSignedIn() const { return !_token.empty(); }
    const std::string& PlayerId() const { return _playerId; }
    std::unique_ptr<IConnection> Connect(const std::string& allocationId, const std::string& place)
    {
        return _thread.Connect(allocationId, _token, place);
    }

private:
    Task<std::string> Ask(std::string call, std::string body, bool withToken,
                          std::string place); // fails with a ServiceFailure
    Task<ServiceHttpReply> Post(const std::string& call, const std::string& token, std::string body,
                                const std::string& place = "");
    Task<> SignInAnew();
    template <class Answer>
    static Answer Read(const std::string& text)
    {
        const Result<Answer> answer = ReadJson<Answer>(text, text.size());
        if (!answer)
            throw ServiceFailure(0, "The answer can't be read: " + answer.Why());
        return *answer;
    }

    ServiceThread& _thread;
    const Clock& _clock;
    std::string _deviceFile;
    std::string _token;
    double _renewAt = 0;
    std::string _playerId;
    Task<> _signingIn;
};
