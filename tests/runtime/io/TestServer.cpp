#include "tests/runtime/io/TestServer.h"

#include <arpa/inet.h>
#include <csignal>
#include <openssl/pem.h>
#include <openssl/x509v3.h>
#include <sys/socket.h>
#include <unistd.h>

std::string Peer::read()
{
    std::string piece(65536, '\0');
    const auto count =
        tls_ ? SSL_read(tls_, piece.data(), int(piece.size())) : int(recv(socket, piece.data(), piece.size(), 0));
    piece.resize(std::size_t(std::max(0, count)));
    return piece;
}

std::string Peer::readRequest()
{
    std::string all;
    std::size_t wanted = std::string::npos;
    while (all.size() < wanted) {
        const auto piece = read();
        if (piece.empty()) return {};
        all += piece;
        const auto headEnd = all.find("\r\n\r\n");
        if (headEnd == std::string::npos) continue;
        const auto length = all.find("Content-Length: ");
        wanted = headEnd + 4 + (length < headEnd ? std::stoul(all.substr(length + 16)) : 0);
    }
    return all;
}

void Peer::send(std::string_view text)
{
    if (tls_) {
        SSL_write(tls_, text.data(), int(text.size()));
        return;
    }
    while (!text.empty()) {
        const auto count = ::send(socket, text.data(), text.size(), MSG_NOSIGNAL);
        if (count <= 0) return;
        text.remove_prefix(std::size_t(count));
    }
}

void Peer::waitForEnd()
{
    while (!read().empty()) {
    }
}

Certificate::Certificate() : context(SSL_CTX_new(TLS_server_method()))
{
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* paper = X509_new();
    X509_set_version(paper, 2);
    ASN1_INTEGER_set(X509_get_serialNumber(paper), 1);
    X509_gmtime_adj(X509_getm_notBefore(paper), -3600);
    X509_gmtime_adj(X509_getm_notAfter(paper), 3600);
    X509_set_pubkey(paper, key);
    X509_NAME* name = X509_get_subject_name(paper);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("localhost"), -1, -1,
                               0);
    X509_set_issuer_name(paper, name);
    for (const auto& [id, text] :
         {std::pair{NID_subject_alt_name, "DNS:localhost"}, {NID_basic_constraints, "CA:TRUE"}})
    {
        X509_EXTENSION* extension = X509V3_EXT_conf_nid(nullptr, nullptr, id, text);
        X509_add_ext(paper, extension, -1);
        X509_EXTENSION_free(extension);
    }
    X509_sign(paper, key, EVP_sha256());
    SSL_CTX_use_certificate(context, paper);
    SSL_CTX_use_PrivateKey(context, key);

    file_ = "/tmp/vermilion-test-authority-" + std::to_string(getpid()) + ".pem";
    FILE* file = std::fopen(file_.c_str(), "w");
    PEM_write_X509(file, paper);
    std::fclose(file);
    X509_free(paper);
    EVP_PKEY_free(key);
}

Certificate::~Certificate()
{
    SSL_CTX_free(context);
    unlink(file_.c_str());
}

TestServer::TestServer(Script script, const Certificate* certificate)
    : script_(std::move(script)),
      certificate_(certificate),
      listener_(socket(AF_INET, SOCK_STREAM, 0))
{
    sockaddr_in here{};
    socklen_t length = sizeof here;
    here.sin_family = AF_INET;
    here.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    auto* const address = reinterpret_cast<sockaddr*>(&here);
    if (bind(listener_, address, length) || listen(listener_, 64) || getsockname(listener_, address, &length))
        throw std::runtime_error("the test server has no port");
    port_ = ntohs(here.sin_port);
    accepting_ = std::thread([this] { accept(); });
}

TestServer::~TestServer()
{
    shutdown(listener_, SHUT_RDWR);
    accepting_.join();
    {
        const std::lock_guard held(lock_);
        for (const int socket : open_)
            shutdown(socket, SHUT_RDWR);
    }
    for (auto& thread : threads_)
        thread.join();
    close(listener_);
}

std::string TestServer::address(std::string_view path) const
{
    return (certificate_ ? "https://localhost:" : "http://localhost:") + std::to_string(port_) + std::string(path);
}

void TestServer::accept()
{
    sigset_t brokenPipe; // of all threads that begin here: clients may go at any time
    sigemptyset(&brokenPipe);
    sigaddset(&brokenPipe, SIGPIPE);
    pthread_sigmask(SIG_BLOCK, &brokenPipe, nullptr);
    while (true) {
        const int socket = ::accept(listener_, nullptr, nullptr);
        if (socket < 0) return;
        {
            const std::lock_guard held(lock_);
            open_.push_back(socket);
        }
        threads_.emplace_back([this, socket] { serve(socket); });
    }
}

void TestServer::serve(int socket)
{
    SSL* tls = certificate_ ? SSL_new(certificate_->context) : nullptr;
    if (tls) SSL_set_fd(tls, socket);
    if (!tls || SSL_accept(tls) == 1) {
        Peer peer(socket, tls);
        script_(peer);
        if (tls) SSL_shutdown(tls);
    }
    SSL_free(tls);
    const std::lock_guard held(lock_);
    std::erase(open_, socket);
    close(socket);
}
