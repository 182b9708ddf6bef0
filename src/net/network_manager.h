#pragma once
#include "core/game/manager_base.h"
#include "engine/routine/routine.h"
#include "net/connection_types.h"
#include "net/town_net_client.h"
#include <map>

class Component;
class IAuthContext;

struct Kelnet_ServerAddr {
    std::string ip;
    int port = 0;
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
    void OnApplicationQuit() { UnloadGame(); }

    DateTime Now() const; // the server's time; before the first login this device's
    void UpdateServerTime(DateTime serverNow);

    // ---- messages
    Ref<NetMessageContext> SendToDS(Ref<Record> request) { return Send(TSocketType::DS, std::move(request)); }
    Ref<NetMessageContext> SendToTS(Ref<Record> request) { return Send(TSocketType::TS, std::move(request)); }
    void SendRoute(Ref<Record> route, P2POption option) { townServer.SendRoute(std::move(route), option); }
    void SendRouteTo(HostId groupId, Ref<Record> route, P2POption option);

    // What arrives without a request of its own, by its type: notifications, routes (with their sender) and ErrorAck.
    using MessageHandler = Action<Ref<Record>, HostId>;
    std::map<const RecordType*, MessageHandler> MessageHandlers;
    template<class T, class F> void On(F handler) { // On<Orvo::MaintenanceChangeNoti>([](auto noti, HostId) { ... });
        MessageHandlers[&New<T>()->type()] = [handler](Ref<Record> message, HostId sender) {
            handler(As<T>(message), sender);
        };
    }

    // ---- connections
    NetKitClient& Client(TSocketType type);
    ConnectionState GetConnectionState(TSocketType type) { return Client(type).GetConnectionState(); }
    bool IsOffline(TSocketType type) { return Client(type).IsOffline(); }
    bool IsHighLatency(TSocketType type) { return Client(type).IsHighLatency(); }
    HostId GetLocalHostID() const { return townServer.GetLocalHostID(); }
    void SetDispatchServerAddress(Kelnet_ServerAddr address) { dsAddress = std::move(address); }
    void CloseDispatchServer() { dispatchServer.Close(); }
    void CloseTownServer(); // says goodbye first
    void PrintStats() const;

    // ---- the login under way
    Ref<IAuthContext> GetAuthContext() const { return authContext; } // null: none
    void BeginDSAuthSession(Ref<IAuthContext> context);
    void BeginTSAuthSession(std::string ip, int port, Ref<IAuthContext> context);
    void ReleaseAuthSessions(); // it is over, and the dispatch server is no longer needed
    void EndAuthSessions();     // nor is the town server

private:
    Ref<NetMessageContext> Send(TSocketType type, Ref<Record> request);
    void OnReceivedMessage(Ref<Record> message, Ref<NetMessageContext> context, HostId sender);
    void OnException(TSocketType type, Ref<SystemResult> result);
    NetKitClient::Handlers HandlersFor(TSocketType type);
    Routine ConnectDispatchServer();
    Routine ConnectTownServer(std::string ip, int port);

    NetKitClient dispatchServer;
    TownNetClient townServer;
    DateTime serverNow, syncTime, tsByeTime; // tsByeTime: when the last goodbye went to the town server
    Ptr<Component> runner;
    Kelnet_ServerAddr dsAddress;
    Ref<IAuthContext> authContext;
};
