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

// The connections to the game's servers: sends what the game asks, hands what arrives to who waits for it, keeps the
// server's clock, and connects along the road into a town.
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
    // The context is never null. A request that can't leave, as there is no connection or no town yet, and one whose
    // connection is lost, calls no handler, but frees what its context was to unlock.
    Ref<NetMessageContext> Send(TSocketType type, Ref<Record> request);
    Ref<NetMessageContext> SendToDS(Ref<Record> request) { return Send(TSocketType::DS, std::move(request)); }
    Ref<NetMessageContext> SendToTS(Ref<Record> request) { return Send(TSocketType::TS, std::move(request)); }
    void Send(TSocketType type, Ref<Record> request, Ref<Obj> userData); // the answer goes to the handler of its type
    // Pushes a job behind those of the answers to all that was sent to the town server; none if the last gets lost.
    void AfterAnswers(Action<> job);
    // What players tell each other has no answer. Without a connection it is dropped.
    void SendRoute(TSocketType type, Ref<Record> route, P2POption option); // to the server
    void SendRouteTo(TSocketType type, HostId groupId, Ref<Record> route, P2POption option);
    void OnReceivedMessage(Ref<Record> message, Ref<Obj> userData, HostId sender); // from either connection

    // For what arrives without a context of its own, by its type: routes, ErrorAck, and notifications, whose handlers are
    // each a NOTICE (jobs/changes/town_notice.h).
    std::map<const RecordType*, NetKitClient::MessageHandler> MessageHandlers;
    // On<Orvo::ErrorAck>([](auto error) { ... });   On<Orvo::EmotionRoute>([](auto route, HostId sender) { ... });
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
    void CloseTownServer(); // says goodbye first
    void PrintStats() const;

    // ---- the login under way
    Ref<IAuthContext> GetAuthContext() const { return authContext; } // null: none
    void BeginDSAuthSession(Ref<IAuthContext> context);
    void BeginTSAuthSession(std::string ip, int port, Ref<IAuthContext> context);
    void ReleaseAuthSessions(); // it is over, and the dispatch server is no longer needed
    void EndAuthSessions();     // nor is the town server

private:
    void OnAnswer(Ref<Record> answer, NetMessageContext& context);
    void CallHandler(Ref<Record> message, Ref<Obj> userData, HostId sender);
    Routine ConnectDispatchServer();
    Routine ConnectTownServer(std::string ip, int port);

    NetKitClient dispatchServer;
    TownNetClient townServer;
    Ptr<NetMessageContext> lastTownRequest;
    DateTime tsByeTime; // when the last goodbye went to the town server
    Ptr<Component> runner;
    Kelnet_ServerAddr dsAddress;
    Ref<IAuthContext> authContext;
};
