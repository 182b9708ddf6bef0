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
    std::string Header(const char* name) const;   // empty when it has none
    std::string Argument(const char* name) const; // of the query
};

struct HttpAnswer {
    std::string body;
    int status = 200;
    std::map<std::string, std::string> headers = {};
    double delay = 0;    // seconds of Time::unscaled; `never` leaves the client waiting
    double duration = 0; // seconds over which the body is spread
    bool cut = false;    // the connection ends in the middle of the body
    static constexpr double never = std::numeric_limits<double>::infinity();
};

// Answers web requests between two frames, without blocking, on the wanted port of this machine or, when that is in use, a
// free one. Who sends more than a picture could need is cut off, and so is who sends nothing for a while.
class HttpServer {
public:
    static constexpr size_t LongestBody = 16 << 20;
    explicit HttpServer(Fn<HttpAnswer(const HttpRequest&)> handler, uint16_t port = 0, unsigned idleSeconds = 30);
    ~HttpServer();
    HttpServer(const HttpServer&) = delete;

    void Pump();
    bool IsBusy() const { return !exchanges_.empty(); }
    std::string Url() const; // "http://127.0.0.1:7000"

private:
    struct Exchange {
        HttpRequest request;
        HttpAnswer answer;
        double due = 0;
        bool suspended = false, answered = false;
    };
    int Handle(Exchange& e, const char* data, size_t* size);

    Fn<HttpAnswer(const HttpRequest&)> handler_;
    std::list<Exchange> exchanges_; // under way
    MHD_Daemon* daemon_ = nullptr;
};
