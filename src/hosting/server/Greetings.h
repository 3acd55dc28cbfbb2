#pragma once
#include "hosting/Work.h"
#include "hosting/server/Turns.h"

#include <openssl/ssl.h>
#include <optional>

// A hello costs its sender nothing, and the services more than most calls. So it waits for its turn, and counts as work
// for its address, which is refused before anything is computed once it has had its share.
class Greetings final
{
public:
    Greetings(Work& work, const Turns& turns) : _work(work), _turns(turns) {}
    void Watch(SSL_CTX& tls); // which ends first

private:
    static int OnHello(SSL* tls, int* alert, void* greetings);
    static void OnStep(const SSL* tls, int step, int result);

    Work& _work;
    const Turns& _turns;
    std::optional<Work::Measured> _present; // there is one thread
};
