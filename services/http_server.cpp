/*
 * Serves HTTP on the loopback address with libmicrohttpd, without threads of its own: requests
 * advance only while Pump runs. Each request is an Exchange in exchanges_, which the library's
 * callbacks find again through their context pointer. Handle collects the body, calls handler_
 * once, and then queues the response or suspends the connection until the delay is over. Pump
 * resumes connections that are due. Ordinary responses are copied into a buffer, while cut and
 * slow ones are produced piece by piece by callbacks.
 */
#include "services/http_server.h"
#include "engine/object/guard.h"
#include "engine/time/time.h"
#include <arpa/inet.h>
#include <cstdio>
#include <fstream>
#include <microhttpd.h>
#include <netinet/tcp.h>
#include <stdexcept>
#include <unistd.h>

// A missing value and an empty one both give "".
static std::string Value(MHD_Connection* connection, MHD_ValueKind kind, const char* name) {
    const char* value = MHD_lookup_connection_value(connection, kind, name);
    return value ? value : "";
}

std::string HttpRequest::Header(const char* name) const { return Value(connection, MHD_HEADER_KIND, name); }

std::string HttpRequest::Argument(const char* name) const { return Value(connection, MHD_GET_ARGUMENT_KIND, name); }

static MHD_Response* TruncatedResponse(const std::string& body) { // announces more bytes than it sends
    // A body of 10 bytes is announced as 11, and 5 are sent. The extra byte makes even an empty
    // body end too early. The library frees the copied text through the last callback.
    return MHD_create_response_from_callback(
        body.size() + 1, 4096,
        [](void* rest, uint64_t at, char* to, size_t room) -> ssize_t {
            auto& text = *static_cast<std::string*>(rest);
            if (at >= text.size()) return MHD_CONTENT_READER_END_WITH_ERROR;
            return ssize_t(text.copy(to, room, at));
        },
        new std::string(body.substr(0, body.size() / 2)), [](void* rest) { delete static_cast<std::string*>(rest); });
}

static MHD_Response* SlowResponse(const std::string& body, double duration) {
    struct Trickle {
        std::string body;
        double begunAt, duration;
    };
    return MHD_create_response_from_callback(
        body.size(), 4096,
        [](void* state, uint64_t at, char* to, size_t room) -> ssize_t {
            auto& [body, begunAt, duration] = *static_cast<Trickle*>(state);
            // How many bytes may have been sent by now. With 1000 bytes over 5 seconds, 400 are
            // due after 2 seconds; if 300 are already out, at most 100 follow. The limit of 1.0
            // keeps the result within the body.
            auto due = size_t(double(body.size()) * std::min((Time::unscaled - begunAt) / duration, 1.0));
            return due > at ? ssize_t(body.copy(to, std::min(room, due - at), at)) : 0; // 0: MHD calls this again later
        },
        new Trickle{body, Time::unscaled, duration}, [](void* state) { delete static_cast<Trickle*>(state); });
}

static MHD_Response* ToMhd(const HttpResponse& response) {
    if (response.cut) return TruncatedResponse(response.body);
    if (response.duration > 0) return SlowResponse(response.body, response.duration);
    // The library gets its own copy, so sending doesn't depend on how long the Exchange lives. It
    // doesn't write to the original, hence the const_cast.
    return MHD_create_response_from_buffer(
        response.body.size(), const_cast<char*>(response.body.data()), MHD_RESPMEM_MUST_COPY);
}

static MHD_Result Queue(MHD_Connection* connection, const HttpResponse& response) {
    MHD_Response* queued = ToMhd(response);
    for (auto& [name, value] : response.headers) MHD_add_response_header(queued, name.c_str(), value.c_str());
    auto result = MHD_queue_response(connection, unsigned(response.status), queued);
    // Gives up only this function's reference. A queued response is kept by the library until it
    // has been sent.
    MHD_destroy_response(queued);
    return result;
}

// Returns true if another user of this computer has opened the connection between the two ports.
static bool IsFromOtherUser(unsigned clientPort, unsigned serverPort) {
    for (const char* table : {"/proc/net/tcp", "/proc/net/tcp6"}) { // IPv6 sockets can connect, too
        std::ifstream connections(table);
        for (std::string line; std::getline(connections, line);) {
            unsigned from = 0, to = 0, state = 0, user = 0;
            // Reads the local port, the remote port and the state, all in hexadecimal, and then
            // the user ID in decimal. The heading matches nothing and leaves zeros.
            std::sscanf(line.c_str(), "%*d: %*x:%x %*x:%x %x %*s %*s %*s %u", &from, &to, &state, &user);
            // Both ends of a local connection are listed. This order of the ports picks the
            // client's end, whose owner matters here.
            if (from == clientPort && to == serverPort)
                return user != geteuid() || state != TCP_ESTABLISHED; // closed connections are listed as root's
        }
    }
    return false;
}

HttpServer::HttpServer(Fn<HttpResponse(const HttpRequest&)> handler, uint16_t port, unsigned idleSeconds)
    : handler_(std::move(handler)) {
    auto handle = [](void* self, MHD_Connection* connection, const char* path, const char* method, const char*,
                      const char* data, size_t* size, void** context) {
        auto* server = static_cast<HttpServer*>(self);
        // The library's first call for a request comes before any body data and only registers the
        // exchange. Its address becomes the context, so exchanges must not move in memory while
        // they are open.
        if (!*context) {
            *context = &server->exchanges_.emplace_back(Exchange{{method, path, "", connection}, {}});
            return MHD_YES;
        }
        return MHD_Result(server->Handle(*static_cast<Exchange*>(*context), data, size));
    };
    // Called when a request ends, whether it succeeded or not. The exchange is recognized by its
    // address.
    auto finish = [](void* self, MHD_Connection*, void** context, MHD_RequestTerminationCode) {
        static_cast<HttpServer*>(self)->exchanges_.remove_if([&](auto& e) { return &e == *context; });
    };
    auto accept = [](void* self, const sockaddr* client, socklen_t) {
        unsigned port = ntohs(reinterpret_cast<const sockaddr_in*>(client)->sin_port);
        return IsFromOtherUser(port, static_cast<HttpServer*>(self)->Port()) ? MHD_NO : MHD_YES;
    };
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    auto listenAt = [&](uint16_t wanted) {
        address.sin_port = htons(wanted);
        // Without MHD_ALLOW_SUSPEND_RESUME, Handle couldn't suspend a connection to delay its
        // response.
        return MHD_start_daemon(MHD_ALLOW_SUSPEND_RESUME, 0, accept, this,
            static_cast<MHD_AccessHandlerCallback>(handle), this, MHD_OPTION_SOCK_ADDR, &address,
            MHD_OPTION_CONNECTION_TIMEOUT, idleSeconds, MHD_OPTION_NOTIFY_COMPLETED,
            static_cast<MHD_RequestCompletedCallback>(finish), this, MHD_OPTION_END);
    };
    daemon_ = listenAt(port);
    if (!daemon_) daemon_ = listenAt(0);
    if (!daemon_) throw std::runtime_error("cannot listen for web requests");
}

HttpServer::~HttpServer() {
    for (auto& e : exchanges_)
        if (e.suspended) MHD_resume_connection(e.request.connection); // otherwise MHD_stop_daemon fails
    MHD_stop_daemon(daemon_);
}

// Asks the daemon, because the port may differ from the wanted one after the fallback to port 0.
uint16_t HttpServer::Port() const { return MHD_get_daemon_info(daemon_, MHD_DAEMON_INFO_BIND_PORT)->port; }

std::string HttpServer::Url() const { return "http://127.0.0.1:" + std::to_string(Port()); }

// Called repeatedly for one request: with each piece of the body, then with size 0 once the body
// is complete, and again after a suspended connection is resumed.
int HttpServer::Handle(Exchange& e, const char* data, size_t* size) {
    if (*size) {
        if (e.request.body.size() + *size > LongestBody) return MHD_NO;
        // Setting the size to 0 tells the library that the whole piece was consumed.
        e.request.body.append(data, std::exchange(*size, 0));
        return MHD_YES;
    }
    // The flag keeps handler_ from running a second time when the library calls again after a
    // delay.
    if (!std::exchange(e.handled, true)) {
        // Remains the response if the handler throws.
        e.response = {.body = "", .status = 500};
        Guard("web request", [&] { e.response = handler_(e.request); });
        e.due = Time::unscaled + e.response.delay;
    }
    if (Time::unscaled >= e.due) return Queue(e.request.connection, e.response);
    e.suspended = true;
    MHD_suspend_connection(e.request.connection);
    return MHD_YES;
}

void HttpServer::Pump() {
    for (auto& e : exchanges_)
        if (e.suspended && Time::unscaled >= e.due) {
            // Cleared before resuming, so that neither a later Pump nor the destructor resumes the
            // connection again. Resuming comes before MHD_run, so that this same call can go on
            // with the response.
            e.suspended = false;
            MHD_resume_connection(e.request.connection);
        }
    MHD_run(daemon_);
}
