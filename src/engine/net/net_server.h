#pragma once
#include "engine/net/net_types.h"
#include "engine/object/fn.h"
#include <memory>

// The server's end of the connections. Clients join it, send units to it, and call each other through it within groups.
// Events are raised inside Pump. Disconnect and DisconnectNow also raise onLeave.
class NetServer {
public:
    explicit NetServer(const char* address, uint16_t port = 0, const NetVersion& version = {}); // port 0: any free port
    ~NetServer(); // doesn't notify the clients
    NetServer(const NetServer&) = delete;

    uint16_t Port() const;
    void Pump();

    // True if fewer than a quarter of the connection slots are free. A client must then identify itself within
    // `shortPatience`, otherwise a few hundred silent connections would keep all others out.
    bool IsCrowded() const;
    static constexpr float shortPatience = 1; // seconds

    bool Send(HostId client, std::string_view unit, bool reliable = true); // false: no such client, or too much data
    bool AreAllMessagesConfirmed() const; // whether every connected client has confirmed all reliable units
    void Disconnect(HostId client);       // disconnects once everything sent has arrived
    void DisconnectNow(HostId client);    // disconnects immediately, even in the middle of a unit

    HostId NewGroup();
    // Notifies the group's members that `client` has joined, and tells `client` about the other members. `custom` is
    // data about `client`.
    void AddToGroup(HostId group, HostId client, std::string custom);
    void RemoveFromGroup(HostId group, HostId client);

    NetTimes times;
    Action<HostId> onJoin, onLeave;
    Action<HostId, std::string_view> onMessage; // sender, unit
private:
    struct Core;
    std::unique_ptr<Core> core_;
};
