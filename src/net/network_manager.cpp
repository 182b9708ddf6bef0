#include "net/network_manager.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "core/startup/entry_meta_info.h"
#include "engine/object/component.h"
#include "engine/time/local_clock.h"
#include "net/login_contexts.h"
#include "net/net_message_context.h"
#include "platform/console/log_channels.h"
#include "platform/eventlog/event_log_manager.h"
#include "platform/hub/notice_net_client.h"
#include "protocol/login.h"
#include "requests/login_requests.h"
#include "state/connection_info.h"
#include "state/data_manager.h"
#include "state/my_avatar_data.h"
#include "state/system_result.h"
#include "ui/framework/script/script_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include <algorithm>

NetworkManager::NetworkManager()
    : dispatchServer(false, HandlersFor(TSocketType::DS)), townServer(HandlersFor(TSocketType::TS)),
      tsByeTime(LocalClock::Now()) {}

NetworkManager::~NetworkManager() = default;

void NetworkManager::Awake() {
    if (runner) return;
    auto net = SceneObject::Create("Net");
    GameManager->Scene->AttachRunner(net);
    runner = net->Add<Component>();
}

void NetworkManager::Update() {
    dispatchServer.Update();
    townServer.Update();
}

void NetworkManager::UnloadGame() {
    dispatchServer.Close();
    townServer.Close();
}

NetKitClient& NetworkManager::Client(TSocketType type) { return type == TSocketType::DS ? dispatchServer : townServer; }

void NetworkManager::PrintStats() const {
    dispatchServer.PrintStats();
    townServer.PrintStats();
}

DateTime NetworkManager::Now() const { return serverNow + std::max(LocalClock::Now() - syncTime, TimeSpan()); }

void NetworkManager::UpdateServerTime(DateTime now) {
    serverNow = now;
    syncTime = LocalClock::Now();
}

// ---- messages

Ref<NetMessageContext> NetworkManager::Send(TSocketType type, Ref<Record> request) {
    EventLogManager::Instance().SetSceneData(EventKeys::NetSend, request->type().name);
    auto context = New<NetMessageContext>();
    Client(type).Send(std::move(request), context);
    return context;
}

void NetworkManager::SendRouteTo(HostId groupId, Ref<Record> route, P2POption option) {
    townServer.SendRouteTo(groupId, std::move(route), option);
}

void NetworkManager::OnReceivedMessage(Ref<Record> message, Ref<NetMessageContext> context, HostId sender) {
    bool isError = bool(As<Orvo::ErrorAck>(message)), isAnswer = context && !isError;
    if (isAnswer) {
        if (auto auth = As<Orvo::TSAccountAuthAck>(message)) UpdateServerTime(auth->ServerTime);
        if (auto me = DataManager::Instance().MyAvatar)
            me->AddNewAvatarHead(As<Orvo::AckBase>(message)->GlobalAchievement);
        context->Run(message);
    } else {
        auto handler = MessageHandlers.find(&message->type());
        bool mayBeUnknown = GameManager->EntryMeta && GameManager->EntryMeta->CompatibilityMode;
        if (handler != MessageHandlers.end())
            handler->second(message, sender);
        else if (!mayBeUnknown)
            DCon::LogError("No payload event handler: Type={0}", message->type().name);
        if (context) context->Dispose(); // no handler of the request runs, but what it locked is free again
    }
    JobHelper::Push(
        [message, isAnswer] { ScriptManager::CallFunc("NetMessage", isAnswer ? "OnAck" : "OnMessage", {message}); });
}

// ---- failures

NetKitClient::Handlers NetworkManager::HandlersFor(TSocketType type) {
    return {
        .message = [this](Ref<Record> message, Ref<NetMessageContext> context,
                       HostId sender) { OnReceivedMessage(message, context, sender); },
        .exception = [this, type](Ref<SystemResult> result) { OnException(type, result); },
        .disconnection =
            [this, type] {
                OnException(type, SystemResult::New(SystemResultCode::Network_Disconnected));
                if (type == TSocketType::TS) JobHelper::Push([] { NoticeNetClient::Stop(); });
            },
    };
}

// On the way to another town the player stays, or is brought back home.
void NetworkManager::OnException(TSocketType type, Ref<SystemResult> result) {
    JobHelper::Push([type, result] {
        using enum UIManager::ResultAction;
        bool visits = bool(As<AuthCtxVisitTown>(NetworkManager::Instance().GetAuthContext()));
        auto action = !visits ? Default : type == TSocketType::DS ? RemainTown : BackToMyTown;
        UIManager::Instance().ProcessSystemResult(result, action);
    });
}

// ---- connections

void NetworkManager::CloseTownServer() {
    if (townServer.GetConnectionState() == ConnectionState::Connected) {
        NetworkHelper::SendTSAccountBye();
        tsByeTime = LocalClock::Now();
        townServer.Update();
    }
    townServer.Close();
}

void NetworkManager::BeginDSAuthSession(Ref<IAuthContext> context) {
    runner->StopAllRoutines();
    authContext = std::move(context);
    runner->StartRoutine(ConnectDispatchServer());
}

Routine NetworkManager::ConnectDispatchServer() {
    if (dispatchServer.GetConnectionState() == ConnectionState::Disconnected) {
        LCon::Log("Connect To DispatchServer  ip : {0}  port : {1}", dsAddress.ip, dsAddress.port);
        dispatchServer.Open(dsAddress.ip, dsAddress.port);
    }
    while (dispatchServer.GetConnectionState() == ConnectionState::Connecting) YIELD(WaitForRealSeconds(0.1f));
    if (dispatchServer.GetConnectionState() == ConnectionState::Connected) NetworkHelper::SendAuth(authContext);
}

void NetworkManager::BeginTSAuthSession(std::string ip, int port, Ref<IAuthContext> context) {
    GameManager->Connection->TownUrl = ip;
    GameManager->Connection->TownPort = port;
    runner->StopAllRoutines();
    authContext = std::move(context);
    CloseDispatchServer();
    CloseTownServer();
    runner->StartRoutine(ConnectTownServer(std::move(ip), port));
}

Routine NetworkManager::ConnectTownServer(std::string ip, int port) {
    constexpr double pause = 0.6, leastWait = 0.1; // the server needs a moment to let the last session go
    double since = (LocalClock::Now() - tsByeTime).Seconds();
    if (since <= pause)
        YIELD(WaitForRealSeconds(float(std::clamp(pause - since, leastWait, pause)))); // clocks are set back
    if (townServer.GetConnectionState() == ConnectionState::Disconnected) {
        LCon::Log("Connect To TownServer  ip : {0}  port : {1}", ip, port);
        townServer.Open(ip, port);
    }
    while (townServer.GetConnectionState() == ConnectionState::Connecting) YIELD(WaitForSeconds(0.1f));
    if (townServer.GetConnectionState() == ConnectionState::Connected) NetworkHelper::SendTSAccountAuth(authContext);
}

void NetworkManager::ReleaseAuthSessions() {
    if (runner) runner->StopAllRoutines();
    authContext = nullptr;
    CloseDispatchServer();
}

void NetworkManager::EndAuthSessions() {
    ReleaseAuthSessions();
    CloseTownServer();
}
