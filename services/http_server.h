#pragma once
#include "engine/object/fn.h"
#include <limits>
#include <list>
#include <map>
#include <string>

struct MHD_Connection;
struct MHD_Daemon;

struct HttpRequest {
    std::string method, path, body; // path without its query
    MHD_Connection* connection;
    std::string Header(const char* name) const;   // empty: there is no such header
    std::string Argument(const char* name) const; // a value from the query; empty: there is none
};

struct HttpResponse {
    std::string body;
    int status = 200;
    std::map<std::string, std::string> headers = {};
    double delay = 0;    // seconds of Time::unscaled until the response is sent; may be `never`
    double duration = 0; // seconds that it takes to send the body
    bool cut = false;    // closes the connection in the middle of the body
    static constexpr double never = std::numeric_limits<double>::infinity();
};

// Responds to HTTP requests between two frames, without blocking. It listens on `port` of this machine or, if that is
// in use, on any free port. It refuses other users of this computer, and disconnects clients that send more than
// LongestBody, or nothing for `idleSeconds`.
class HttpServer {
public:
    static constexpr size_t LongestBody = 16 << 20;
    explicit HttpServer(Fn<HttpResponse(const HttpRequest&)> handler, uint16_t port = 0, unsigned idleSeconds = 30);
    ~HttpServer();
    HttpServer(const HttpServer&) = delete;

    void Pump();
    bool IsBusy() const { return !exchanges_.empty(); }
    std::string Url() const; // such as "http://127.0.0.1:7000"

private:
    struct Exchange {
        HttpRequest request;
        HttpResponse response;
        double due = 0;
        bool suspended = false, handled = false;
    };
    uint16_t Port() const;
    int Handle(Exchange& e, const char* data, size_t* size);

    Fn<HttpResponse(const HttpRequest&)> handler_;
    std::list<Exchange> exchanges_; // pending
    MHD_Daemon* daemon_ = nullptr;
};
