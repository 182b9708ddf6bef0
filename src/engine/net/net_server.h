#pragma once
#include "engine/net/net_types.h"
#include "engine/object/fn.h"
#include <memory>

// The servers' end: clients join it, send it units, and call each other through it within groups.
// Every event is raised inside Pump.
class NetServer {
public:
    explicit NetServer(const char* address, uint16_t port = 0, const NetVersion& version = {}); // port 0: a free one
    ~NetServer();                                                                               // without a word
    NetServer(const NetServer&) = delete;

    uint16_t Port() const;
    void Pump();

    // Places run short. Nobody may then hold one for more than a moment without saying who he is: else a few hundred such
    // connections would keep all others out.
    bool IsCrowded() const;
    static constexpr float shortPatience = 1; // in seconds

    bool Send(HostId client, std::string_view unit, bool reliable = true); // false: no such client, or too much
    bool IsHeard() const; // all clients with a link have confirmed what was sent reliably, also by others through it
    void Disconnect(HostId client); // once all that was sent has arrived
    void Cut(HostId client);        // at once, also in the middle of a unit

    HostId NewGroup();
    void AddToGroup(HostId group, HostId client, std::string custom); // each member is told of every other
    void RemoveFromGroup(HostId group, HostId client);

    NetTimes times;
    Action<HostId> onJoin, onLeave;
    Action<HostId, std::string_view> onMessage; // sender, unit
private:
    struct Core;
    std::unique_ptr<Core> core_;
};
