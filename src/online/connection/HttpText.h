#pragma once
#include <memory>
#include <string>
#include <string_view>

// Calls and answers as they travel: HTTP/1.1, with a text as body.
struct HttpMessage {
    bool IsPost = false;    // of a call
    std::string Path = {};  // of a call
    std::string Token = {}; // of a call: who it says that he is
    int Status = 0;         // of an answer
    std::string Body = {};
    bool KeepsAlive = true;
    bool WantsWebSocket = false;
};
std::string WriteHttpCall(const std::string& host, const std::string& path, const std::string& token,
                          const std::string& body);
std::string WriteHttpAnswer(int status, const std::string& body, bool keepsAlive);

// Puts together what arrives in pieces.
class HttpReader final
{
public:
    enum class Kind { Calls, Answers };
    HttpReader(Kind kind, std::size_t mostBodyBytes);
    ~HttpReader();

    enum class Found { Part, Whole, Nonsense };
    Found Take(std::string_view bytes); // Whole: take the message, then ask again with no bytes, as more may have come
    HttpMessage Message;
    std::string Head; // of the message, as it came

private:
    struct Parser; // Boost's, and slow to compile

    Kind _kind;
    std::size_t _mostBodyBytes;
    std::unique_ptr<Parser> _parser; // of a message that has begun
    std::string _received;           // and not looked at yet
};
