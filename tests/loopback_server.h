#pragma once
#include <functional>
#include <string>
#include <thread>

// A web server on loopback for one test. `respond` returns the bytes to send for each request, which can also be an
// incomplete response. If it returns nothing, the client is left waiting.
class LoopbackServer {
public:
    explicit LoopbackServer(std::function<std::string(std::string request)> respond); // called on the server's thread
    ~LoopbackServer();
    std::string Url(const std::string& path = "/") const;
    static std::string Ok(const std::string& body, const std::string& headers = "");

private:
    void Serve();
    bool WaitForRequest(int client) const; // false: the server ends while the client is still silent
    void Respond(int client);
    std::function<std::string(std::string)> respond_;
    int socket_, port_;
    std::vector<int> waiting_;
    std::thread thread_;
};
