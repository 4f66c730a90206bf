#pragma once

#include <atomic>
#include <memory>
#include <optional>
#include <string>
#include <thread>

// Puts TLS before a server of a test: what it is asked on a port of its own it hands on in the clear, one
// connection after the other. Its certificate is made on the spot, for 127.0.0.1.
class SecureFront {
public:
    // "127.0.0.1:port"
    explicit SecureFront(std::string serverAddress);
    SecureFront(const SecureFront&) = delete;
    ~SecureFront();

    // "127.0.0.1:port"
    std::string Address() const;
    // The game trusts its certificate, and no other, for as long as it lives.
    void BeTrusted();

private:
    struct Security;

    void Listen();
    void Serve(int client);

    const std::string mServerAddress;
    const std::unique_ptr<Security> mSecurity;
    std::optional<std::string> mUsualTrust;
    std::atomic<bool> mEnds = false;
    std::thread mListening;
};
