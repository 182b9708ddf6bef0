/*
 * A small HTTP server on the loopback address that answers each request with whatever the given
 * function returns. One thread accepts a client, reads its whole request, replies and closes, so
 * requests are handled strictly one after another.
 */
#include "loopback_server.h"
#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

LoopbackServer::LoopbackServer(std::function<std::string(std::string)> respond) : respond_(std::move(respond)) {
    socket_ = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK); // port 0: any free one
    socklen_t size = sizeof address;
    bind(socket_, reinterpret_cast<sockaddr*>(&address), size);
    getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
    port_ = ntohs(address.sin_port);
    // Listening starts before the thread and before the constructor returns, so a client can
    // connect at once.
    listen(socket_, 100);
    thread_ = std::thread([this] { Serve(); });
}

LoopbackServer::~LoopbackServer() {
    shutdown(socket_, SHUT_RDWR); // ends accept and WaitForRequest
    // Joining comes before closing: afterwards nothing else uses the socket or waiting_.
    thread_.join();
    close(socket_);
    for (int client : waiting_) close(client);
}

std::string LoopbackServer::Url(const std::string& path) const {
    return "http://127.0.0.1:" + std::to_string(port_) + path;
}

// Each line in headers must end with \r\n itself, because the blank line follows directly.
std::string LoopbackServer::Ok(const std::string& body, const std::string& headers) {
    return "HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) + "\r\n" + headers +
           "\r\n" + body;
}

void LoopbackServer::Serve() {
    for (int client; (client = accept(socket_, nullptr, nullptr)) >= 0;) Respond(client);
}

bool LoopbackServer::WaitForRequest(int client) const {
    pollfd watched[] = {{client, POLLIN, 0}, {socket_, 0, 0}}; // the server's socket reports only its shutdown
    while (poll(watched, 2, -1) < 0) {}
    return watched[0].revents != 0;
}

void LoopbackServer::Respond(int client) {
    std::string request;
    size_t whole = std::string::npos; // known once the headers have arrived
    char buffer[65536];
    while (request.size() < whole) {
        if (!WaitForRequest(client)) {
            close(client);
            return;
        }
        ssize_t n = read(client, buffer, sizeof buffer);
        if (n <= 0) break;
        request.append(buffer, size_t(n));
        size_t end = request.find("\r\n\r\n"), length = request.find("Content-Length: ");
        // If the headers end at 60 and announce 5 bytes, whole is 60 + 4 + 5 = 69.
        if (end != std::string::npos) whole = end + 4 + (length < end ? std::stoul(request.substr(length + 16)) : 0);
    }
    std::string response = respond_(request);
    for (size_t sent = 0; sent < response.size();) {
        // MSG_NOSIGNAL turns a closed connection into an error instead of a SIGPIPE.
        ssize_t n = send(client, response.data() + sent, response.size() - sent, MSG_NOSIGNAL);
        if (n <= 0) break;
        sent += size_t(n);
    }
    // An empty response leaves the client connected and unanswered until the destructor.
    if (response.empty())
        waiting_.push_back(client);
    else
        close(client);
}
