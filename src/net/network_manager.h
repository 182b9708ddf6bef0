#pragma once
#include "core/game/manager_base.h"
#include "engine/routine/routine.h"
#include "net/connection_types.h"
#include "net/town_net_client.h"
#include <map>

class Component;
class IAuthContext;
class NetMessageContext;

struct Kelnet_ServerAddr {
    std::string ip;
    int port = 0;
    std::string ToString() const { return ip + ":" + std::to_string(port); }
};

// The connections to the game's servers. Sends requests, passes each message that arrives to its handler, sets the
// ServerClock, and connects to the servers during a login.
class NetworkManager final : public ManagerBase<NetworkManager>, public IUpdatable {
public:
    NetworkManager();
    ~NetworkManager() override;
    void Awake() override;
    void Update() override;
    void UnloadGame() override;
    void OnApplicationFocus(bool /*focus*/) {}
    void OnApplicationQuit();

    void UpdateServerTime(DateTime serverNow); // sets the ServerClock

    // ---- messages
    // Never returns null. If a request can't be sent, because there is no connection or no town yet, or if its
    // connection is lost, no handler is called, but the locks of the context are released.
    Ref<NetMessageContext> Send(TSocketType type, Ref<Record> request);
    Ref<NetMessageContext> SendToDS(Ref<Record> request) { return Send(TSocketType::DS, std::move(request)); }
    Ref<NetMessageContext> SendToTS(Ref<Record> request) { return Send(TSocketType::TS, std::move(request)); }
    void Send(TSocketType type, Ref<Record> request, Ref<Obj> userData); // the response goes to MessageHandlers
    // Pushes a job that runs after the jobs of all pending responses from the town server. It never runs if the last
    // response is lost.
    void RunAfterResponses(Action<> job);
    // Routes are messages between players, and have no response. Without a connection they are dropped.
    void SendRoute(TSocketType type, Ref<Record> route, P2POption option); // sends the route to the server
    void SendRouteTo(TSocketType type, HostId groupId, Ref<Record> route, P2POption option);
    void OnReceivedMessage(Ref<Record> message, Ref<Obj> userData, HostId sender); // called by both connections

    // Handlers, keyed by type, for messages that don't belong to a context: routes, ErrorAck, and notifications. Each
    // handler of a notification is a NOTICE (jobs/changes/town_notice.h).
    std::map<const RecordType*, NetKitClient::MessageHandler> MessageHandlers;
    // Sets the handler for messages of type T. Only routes come with their sender:
    //   On<Orvo::ErrorAck>([](auto error) { ... });   On<Orvo::EmotionRoute>([](auto route, HostId sender) { ... });
    template<class T, class F> void On(F handler) {
        MessageHandlers[&New<T>()->type()] = [handler](Ref<Record> message, Ref<Obj>, [[maybe_unused]] HostId sender) {
            if constexpr (std::is_base_of_v<Orvo::RouteBase, T>)
                handler(As<T>(message), sender);
            else
                handler(As<T>(message));
        };
    }

    // ---- connections
    NetKitClient& Client(TSocketType type);
    ConnectionState GetConnectionState(TSocketType type) { return Client(type).GetConnectionState(); }
    bool IsOffline(TSocketType type) { return Client(type).IsOffline(); }
    bool IsHighLatency(TSocketType type) { return Client(type).IsHighLatency(); }
    HostId GetLocalHostID() const { return townServer.GetLocalHostID(); }
    bool GetPublicAddress(TSocketType type, NetAddress& endPoint) { return Client(type).GetPublicAddress(endPoint); }
    void SetDispatchServerAddress(Kelnet_ServerAddr address) { dsAddress = std::move(address); }
    void OpenDispatchServer();
    void CloseDispatchServer() { dispatchServer.Close(); }
    void OpenTownServer(std::string ip, int port);
    void CloseTownServer(); // sends TSAccountByeReq first
    void PrintStats() const;

    // ---- the current login
    Ref<IAuthContext> GetAuthContext() const { return authContext; } // null: no login is running
    void BeginDSAuthSession(Ref<IAuthContext> context);
    void BeginTSAuthSession(std::string ip, int port, Ref<IAuthContext> context);
    void ReleaseAuthSessions(); // ends the login and disconnects from the dispatch server
    void EndAuthSessions();     // like ReleaseAuthSessions, but also disconnects from the town server

private:
    void OnResponse(Ref<Record> response, NetMessageContext& context);
    void CallHandler(Ref<Record> message, Ref<Obj> userData, HostId sender);
    Routine RunDSAuthSession();
    Routine RunTSAuthSession(std::string ip, int port);

    NetKitClient dispatchServer;
    TownNetClient townServer;
    Ptr<NetMessageContext> lastTownRequest;
    DateTime tsByeTime; // when the last TSAccountByeReq was sent to the town server
    Ptr<Component> runner;
    Kelnet_ServerAddr dsAddress;
    Ref<IAuthContext> authContext;
};
