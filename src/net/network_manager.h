#pragma once
#include "core/game/manager_base.h"
#include "protocol/record.h"
#include <deque>

class NetMessageContext;
struct IAuthContext : Obj {};      // TODO the road to a town
enum class TSocketType { DS, TS }; // the dispatch server, the town server
enum class ConnectionState { Disconnected, Connected, Connecting };

// The connections to the servers and to the other players in the town.
class NetworkManager final : public ManagerBase<NetworkManager>,
                             public IUpdatable { // TODO the connections; now a function answers at the next update
public:
    Fn<Ref<Record>(const Record& request)> server; // null answer: none comes
    Action<Ref<Record>> peers;
    DateTime now;

    DateTime Now() const { return now; } // the server's time
    Ref<NetMessageContext> SendToTS(Ref<Record> request);
    void SendPeer(Ref<Record> route) { Call(peers, route); }
    void Update() override; // handles every answer that has arrived
    void EndAuthSessions(); // says goodbye to the servers
    void CloseTownServer(); // says goodbye to it
    ConnectionState GetConnectionState(TSocketType server) const {
        return server == TSocketType::TS ? townServer : ConnectionState::Disconnected;
    }
    bool IsOffline(TSocketType) const { return isOffline; }
    bool IsHighLatency(TSocketType) const { return isHighLatency; }
    Ref<IAuthContext> GetAuthContext() const { return authContext; } // null: no login is under way
    void OnApplicationFocus(bool /*focus*/) {}                       // TODO
    void OnApplicationQuit() {}                                      // TODO

    ConnectionState townServer = ConnectionState::Connected; // TODO as it really is
    bool isOffline = false, isHighLatency = false;
    Ref<IAuthContext> authContext;

private:
    struct InFlight {
        Ref<NetMessageContext> context;
        std::string answer;
    };
    std::deque<InFlight> inFlight;
};
