#pragma once
#include "loopback_server.h"
#include <mutex>
#include <utility>
#include <vector>

// A web server that records all requests, and sends the response that the test has set.
class RecordingServer {
public:
    std::string Url(const std::string& path = "") const { return server.Url(path); }
    void SetResponse(std::string whole) { // empty: the client is left waiting
        std::scoped_lock guard(lock);
        response = std::move(whole);
    }
    void SetOkResponse(const std::string& body, const std::string& headers = "") {
        SetResponse(LoopbackServer::Ok(body, headers));
    }
    void SetStatusResponse(int status) {
        SetResponse("HTTP/1.1 " + std::to_string(status) + " So\r\nConnection: close\r\nContent-Length: 0\r\n\r\n");
    }
    std::vector<std::string> TakeRequests() { // complete, with their headers
        std::scoped_lock guard(lock);
        return std::exchange(requests, {});
    }
    std::vector<std::string> Requests() { // keeps them
        std::scoped_lock guard(lock);
        return requests;
    }
    static std::string BodyOf(const std::string& request) { return request.substr(request.find("\r\n\r\n") + 4); }

private:
    std::mutex lock;
    std::vector<std::string> requests;
    std::string response = LoopbackServer::Ok("{}");
    LoopbackServer server{[this](std::string request) {
        std::scoped_lock guard(lock);
        requests.push_back(std::move(request));
        return response;
    }};
};
