#pragma once
#include "hosting/Work.h"

#include <openssl/ssl.h>
#include <optional>

// A hello costs its sender nothing, and the services more than most calls. So it counts as work for its address, which
// is refused before anything is computed once it has had its share.
class Greetings final
{
public:
    explicit Greetings(Work& work) : _work(work) {}
    void Watch(SSL_CTX& tls); // which ends first

private:
    static int OnHello(SSL* tls, int* alert, void* greetings);
    static void OnStep(const SSL* tls, int step, int result);

    Work& _work;
    std::optional<Work::Measured> _present; // there is one thread
};
