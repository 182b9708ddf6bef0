#pragma once
#include "engine/assets/files.h"
#include "loopback_server.h"

// A web server for the files in a folder. It reads them at the time of each request.
class FolderServer {
public:
    explicit FolderServer(std::string folder) : folder(std::move(folder)) {}
    std::string Url() const { return server.Url(""); }

private:
    std::string ResponseTo(const std::string& request) const {
        size_t begin = request.find(' ') + 1;
        auto file = ReadFile(folder + request.substr(begin, request.find(' ', begin) - begin));
        return file ? LoopbackServer::Ok(*file) : "HTTP/1.1 404 Gone\r\nContent-Length: 0\r\n\r\n";
    }

    const std::string folder;
    LoopbackServer server{[this](std::string request) { return ResponseTo(request); }};
};
