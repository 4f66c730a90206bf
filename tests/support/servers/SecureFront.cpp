/*
 * Puts TLS in front of a plain server: a thread accepts clients on loopback, decrypts what they
 * send, and passes bytes both ways until one end hangs up. It serves one client at a time. The
 * certificate is made on the spot, and BeTrusted names it in an environment variable that OpenSSL
 * reads for its trusted roots; the destructor stops the thread and puts the old value back.
 */
#include "support/servers/SecureFront.h"

#include "engine/device/Files.h"

#include <openssl/ssl.h>
#include <openssl/x509v3.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <csignal>

namespace {

constexpr char TrustVariable[] = "SSL_CERT_FILE";
constexpr long SecondsOfADay = 24 * 60 * 60;
// How long the thread may overlook that the test has ended.
constexpr int AttentionMilliseconds = 5;

template <class T>
using Owned = std::unique_ptr<T, void (*)(T*)>;

Owned<X509> SignOwnCertificate(EVP_PKEY& key) {
    Owned<X509> certificate(X509_new(), X509_free);
    X509* const fields = certificate.get();
    X509_set_version(fields, X509_VERSION_3);
    X509_gmtime_adj(X509_getm_notBefore(fields), -SecondsOfADay);
    X509_gmtime_adj(X509_getm_notAfter(fields), SecondsOfADay);
    X509_set_pubkey(fields, &key);

    X509_NAME* const name = X509_get_subject_name(fields);
    constexpr unsigned char Holder[] = "A test";
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, Holder, -1, -1, 0);
    // Issuer and holder are the same, so the certificate can be trusted as its own root.
    X509_set_issuer_name(fields, name);
    // Clients that connect by address compare it with this entry, not with the name above.
    const Owned<X509_EXTENSION> host(
        X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "IP:127.0.0.1"), X509_EXTENSION_free);
    X509_add_ext(fields, host.get(), -1);
    // Signed last, because the signature covers all the fields set above.
    X509_sign(fields, &key, EVP_sha256());
    return certificate;
}

int SocketOf(BIO& line) { return static_cast<int>(BIO_get_fd(&line, nullptr)); }

// Hands on what has come. False when either end has hung up.
bool Pass(BIO& from, BIO& to) {
    // Holds the largest TLS record. With a smaller buffer a decrypted rest could stay inside the
    // SSL object, where polling the socket would not show it.
    char piece[SSL3_RT_MAX_PLAIN_LENGTH];
    const int size = BIO_read(&from, piece, sizeof piece);
    return size > 0 && BIO_write(&to, piece, size) == size;
}

}  // namespace

struct SecureFront::Security {
    Owned<EVP_PKEY> key{EVP_EC_gen("P-256"), EVP_PKEY_free};
    // Has to stand below the key, which it is made from.
    Owned<X509> certificate = SignOwnCertificate(*key);
    Owned<SSL_CTX> context{SSL_CTX_new(TLS_server_method()), SSL_CTX_free};
    // Port 0 lets the system choose a free one; Address asks which.
    Owned<BIO> door{BIO_new_accept("127.0.0.1:0"), BIO_free_all};
};

SecureFront::SecureFront(std::string serverAddress)
    : mServerAddress(std::move(serverAddress)), mSecurity(std::make_unique<Security>()) {
    SSL_CTX_use_certificate(mSecurity->context.get(), mSecurity->certificate.get());
    SSL_CTX_use_PrivateKey(mSecurity->context.get(), mSecurity->key.get());
    // The first call only binds and listens, so clients can connect as soon as the constructor is
    // done.
    if (BIO_do_accept(mSecurity->door.get()) <= 0) throw std::runtime_error("no port on loopback");
    if (const char* usual = std::getenv(TrustVariable)) mUsualTrust = usual;
    mListening = std::thread(&SecureFront::Listen, this);
}

SecureFront::~SecureFront() {
    // Must precede join, or the thread would never leave its loops.
    mEnds = true;
    mListening.join();
    if (mUsualTrust) {
        setenv(TrustVariable, mUsualTrust->c_str(), 1);
    } else {
        unsetenv(TrustVariable);
    }
}

std::string SecureFront::Address() const {
    return std::string("127.0.0.1:") + BIO_get_accept_port(mSecurity->door.get());
}

void SecureFront::BeTrusted() {
    const Owned<BIO> text(BIO_new(BIO_s_mem()), BIO_free_all);
    PEM_write_bio_X509(text.get(), mSecurity->certificate.get());
    char* begin = nullptr;
    // No copy is made: begin points into the memory of text, so the file is written while that
    // lives.
    const auto size = static_cast<size_t>(BIO_get_mem_data(text.get(), &begin));
    const std::filesystem::path file = engine::GameFolders().temporary / "trusted.pem";
    if (!engine::WriteFile(file, {begin, size})) throw std::runtime_error("cannot write " + file.string());
    setenv(TrustVariable, file.c_str(), 1);
}

void SecureFront::Listen() {
    // Writing to a client that has left must not end the program.
    sigset_t brokenPipe;
    sigemptyset(&brokenPipe);
    sigaddset(&brokenPipe, SIGPIPE);
    // Holds for this thread alone, which does all the writing; BIO_write then reports a failure
    // instead.
    pthread_sigmask(SIG_BLOCK, &brokenPipe, nullptr);

    pollfd door{SocketOf(*mSecurity->door), POLLIN, 0};
    while (!mEnds) {
        if (poll(&door, 1, AttentionMilliseconds) <= 0) continue;
        const int client = accept(door.fd, nullptr, nullptr);
        if (client < 0) continue;
        Serve(client);
        close(client);
    }
}

void SecureFront::Serve(int client) {
    constexpr int AsServer = 0;
    const Owned<BIO> secure(BIO_new_ssl(mSecurity->context.get(), AsServer), BIO_free_all);
    // Freed together with secure, but BIO_NOCLOSE leaves the socket for Listen to close.
    BIO_push(secure.get(), BIO_new_socket(client, BIO_NOCLOSE));
    // Comes before the server is contacted, so a client that rejects the certificate never reaches
    // it.
    if (BIO_do_handshake(secure.get()) <= 0) return;
    const Owned<BIO> plain(BIO_new_connect(mServerAddress.c_str()), BIO_free_all);
    if (BIO_do_connect(plain.get()) <= 0) return;

    while (!mEnds) {
        pollfd ends[] = {{client, POLLIN, 0}, {SocketOf(*plain), POLLIN, 0}};
        poll(ends, std::size(ends), AttentionMilliseconds);
        // revents also reports hang-ups and errors; the read in Pass then comes to fail, which
        // ends the service to this client.
        if (ends[0].revents && !Pass(*secure, *plain)) return;
        if (ends[1].revents && !Pass(*plain, *secure)) return;
    }
}
