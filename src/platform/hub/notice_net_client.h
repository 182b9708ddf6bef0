#pragma once
#include "engine/object/fn.h"
#include <cstdint>
#include <string>

// One side of a notice server's connection. Notices are numbered, and each is acknowledged.
class NoticeSession final : public Obj {
public:
    Action<std::string> send;            // takes frames to the server
    Action<std::string, std::string> on; // a notice: its type and its JSON

    void Register(); // after each connection
    void Send(const std::string& type, const std::string& json);
    void Receive(const std::string& frame); // throws when it breaks off

private:
    void OnRegistered(std::string id, std::string token);
    std::string sessionId, sessionToken; // given by the server; a new one counts anew
    int32_t sendIndex = 0, recvIndex = -1;
};

// The connection on which notices would come. The deployment has no notice server, so nothing connects.
namespace NoticeNetClient {
void Start(); // in a town
void Stop();
void Close();
}
