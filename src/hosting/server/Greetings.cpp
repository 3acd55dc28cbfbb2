#include "hosting/server/Greetings.h"

#include <boost/asio/ip/tcp.hpp>

namespace
{
const int Place = SSL_CTX_get_ex_new_index(0, nullptr, nullptr, nullptr, nullptr); // Boost has taken the usual one

std::string AddressOf(SSL* tls)
{
    boost::asio::ip::tcp::endpoint peer;
    auto size = static_cast<socklen_t>(peer.capacity());
    if (::getpeername(SSL_get_fd(tls), peer.data(), &size) != 0)
        return {};
    peer.resize(size);
    return peer.address().to_string();
}
} // namespace

void Greetings::Watch(SSL_CTX& tls)
{
    SSL_CTX_set_ex_data(&tls, Place, this);
    SSL_CTX_set_client_hello_cb(&tls, OnHello, this);
    SSL_CTX_set_info_callback(&tls, OnStep);
}

int Greetings::OnHello(SSL* tls, int* alert, void* greetings)
{
    auto& self = *static_cast<Greetings*>(greetings);
    if (!self._turns.IsOn())
        return SSL_CLIENT_HELLO_RETRY;
    std::string address = AddressOf(tls);
    if (!self._work.Allows(address)) {
        *alert = SSL_AD_INTERNAL_ERROR;
        return SSL_CLIENT_HELLO_ERROR;
    }
    self._present.emplace(self._work, std::move(address));
    return SSL_CLIENT_HELLO_SUCCESS;
}

void Greetings::OnStep(const SSL* tls, int step, int)
{
    if (step == SSL_CB_ACCEPT_EXIT) // it waits for the other side, or has ended
        static_cast<Greetings*>(SSL_CTX_get_ex_data(SSL_get_SSL_CTX(tls), Place))->_present.reset();
}
