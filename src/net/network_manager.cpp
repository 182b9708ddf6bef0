#include "net/network_manager.h"
#include "core/config/entry_meta_info.h"
#include "core/config/system_result.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/jobs/job_helper.h"
#include "core/jobs/job_queue.h"
#include "engine/object/component.h"
#include "engine/time/local_clock.h"
#include "foundation/log/log_channels.h"
#include "net/auth_context.h"
#include "net/net_message_context.h"
#include "platform/eventlog/event_log_manager.h"
#include "platform/native/notice_net_client.h"
#include "protocol/login.h"
#include "requests/session/login_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/session/connection_info.h"
#include "ui/framework/script/script_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/system_result_alert.h"
#include "world/cached_scene_objects.h"
#include <algorithm>
#include <chrono>
#include <thread>

// Shows the failure after the game's jobs, even if they are locked. Otherwise the player wouldn't know why nothing is
// happening.
static void ShowFailure(Ref<SystemResult> result, Screens::ResultAction onVisit) {
    auto show = [result, onVisit] {
        auto road = NetworkManager::Instance().GetAuthContext();
        bool visits = road && road->VisitsAnotherTown();
        Screens::ProcessSystemResult(result, visits ? onVisit : Screens::ResultAction::Default);
    };
    JobHelper::Push(LambdaJob(show), true);
}

static void OnDSException(Ref<SystemResult> result) { ShowFailure(result, Screens::ResultAction::RemainTown); }

static void OnTSException(Ref<SystemResult> result) {
    if (NetworkManager::Instance().GetAuthContext()) { // the jobs may be locked for a change of town that has failed
        JobHelper::Unlock();
        JobHelper::Resume();
    }
    ShowFailure(result, Screens::ResultAction::BackToMyTown);
}

// Returns the result for an exception in the game itself during a login. It must be shown, because the player is
// waiting for the town.
static Ref<SystemResult> FailureUnderWay() {
    LogCaught("on the way to a server");
    return SystemResult::New(SystemResultCode::UnknownResult)->SetException(std::current_exception());
}

static void OnDSDisconnect() { OnDSException(SystemResult::New(SystemResultCode::Network_Disconnected)); }

static void OnTSDisconnect() {
    OnTSException(SystemResult::New(SystemResultCode::Network_Disconnected));
    JobHelper::Push([] { NoticeNetClient::Stop(); });
}

static void Receive(Ref<Record> message, Ref<Obj> userData, HostId sender) {
    NetworkManager::Instance().OnReceivedMessage(message, userData, sender);
}

NetworkManager::NetworkManager()
    : dispatchServer(false, {Receive, OnDSException, OnDSDisconnect}),
      townServer({Receive, OnTSException, OnTSDisconnect}), tsByeTime(LocalClock::Now()) {}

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

// Waits until the server has responded to all requests, but no longer than a second. Otherwise the last ones would be
// lost, because each is only sent after the response to the previous one. The jobs of these responses never run.
static void AwaitResponses(NetKitClient& server) {
    using namespace std::chrono;
    const auto end = steady_clock::now() + seconds(1);
    while (server.IsAwaitingResponse() && steady_clock::now() < end) {
        server.Update();
        std::this_thread::sleep_for(milliseconds(5));
    }
}

void NetworkManager::OnApplicationQuit() {
    AwaitResponses(townServer);
    dispatchServer.Quit();
    townServer.Quit();
}

NetKitClient& NetworkManager::Client(TSocketType type) { return type == TSocketType::DS ? dispatchServer : townServer; }

void NetworkManager::PrintStats() const {
    dispatchServer.PrintStats();
    townServer.PrintStats();
}

void NetworkManager::UpdateServerTime(DateTime now) { ServerClock->Set(now); }

// ---- messages

static bool LeadsIntoTown(const Ref<Record>& request) {
    return As<Orvo::TSAccountAuthReq>(request) || As<Orvo::TSAccountByeReq>(request) ||
           As<Orvo::AvatarTownLoginPrepareReq>(request) || As<Orvo::AvatarTownLoginVisitReq>(request) ||
           As<Orvo::AvatarRegisterReq>(request) || As<Orvo::AvatarUnregisterReq>(request);
}

// Returns true if the player is about to enter a town, and the request doesn't belong to the login. It may come from a
// timer of the previous town. The server would respond with an error, which ends the game.
static bool ComesTooEarly(const Ref<Record>& request) {
    auto& net = NetworkManager::Instance();
    bool hasLeftDispatchServer = net.GetConnectionState(TSocketType::DS) == ConnectionState::Disconnected;
    return net.GetAuthContext() && hasLeftDispatchServer && !LeadsIntoTown(request);
}

Ref<NetMessageContext> NetworkManager::Send(TSocketType type, Ref<Record> request) {
    EventLogManager::Instance().SetSceneData(EventKeys::NetSend, request->type().name);
    auto context = New<NetMessageContext>();
    context->SentInState = UIManager::Instance().GetUIStateBase();
    if (type == TSocketType::TS && ComesTooEarly(request)) {
        JobHelper::Push(LambdaJob([context] { context->Dispose(); }), true);
        return context;
    }
    Client(type).Send(std::move(request), context);
    if (type == TSocketType::TS) lastTownRequest = context;
    return context;
}

void NetworkManager::RunAfterResponses(Action<> job) {
    if (lastTownRequest && !lastTownRequest->IsDisposed)
        lastTownRequest->Then(job);
    else
        JobHelper::Push(job);
}

void NetworkManager::Send(TSocketType type, Ref<Record> request, Ref<Obj> userData) {
    Client(type).Send(std::move(request), std::move(userData));
}

void NetworkManager::SendRoute(TSocketType type, Ref<Record> route, P2POption option) {
    Client(type).SendRoute(std::move(route), option);
}

void NetworkManager::SendRouteTo(TSocketType type, HostId groupId, Ref<Record> route, P2POption option) {
    Client(type).SendRouteTo(groupId, std::move(route), option);
}

void NetworkManager::OnReceivedMessage(Ref<Record> message, Ref<Obj> userData, HostId sender) {
    auto context = As<NetMessageContext>(userData);
    bool isResponse = context && !As<Orvo::ErrorAck>(message);
    if (isResponse)
        OnResponse(message, *context);
    else {
        CallHandler(message, userData, sender);
        if (context) context->Dispose(); // calls none of its handlers, but releases its locks
    }
    ScriptArgs args{message, message->type().name, sender == noHost ? ScriptValue(userData) : ScriptValue(sender)};
    JobHelper::Push(
        [args, isResponse] { ScriptManager::CallFunc("NetMessage", isResponse ? "OnAck" : "OnMessage", args); });
}

void NetworkManager::OnResponse(Ref<Record> response, NetMessageContext& context) {
    if (auto auth = As<Orvo::TSAccountAuthAck>(response)) UpdateServerTime(auth->ServerTime);
    if (auto me = DataManager::Instance().MyAvatar)
        me->AddNewAvatarHead(As<Orvo::AckBase>(response)->GlobalAchievement);
    JobHelper::Push([state = context.SentInState] { UIManager::Instance().RememberRequestState(state); });
    context.Run(response);
    JobHelper::Push([] { UIManager::Instance().ForgetRequestState(); });
}

void NetworkManager::CallHandler(Ref<Record> message, Ref<Obj> userData, HostId sender) {
    auto handler = MessageHandlers.find(&message->type());
    bool mayBeUnknown = GameManager->EntryMeta && GameManager->EntryMeta->CompatibilityMode;
    if (handler != MessageHandlers.end())
        handler->second(message, userData, sender);
    else if (!mayBeUnknown)
        DCon::LogError("No payload event handler: Type={0}", message->type().name);
}

// ---- connections

void NetworkManager::OpenDispatchServer() {
    LCon::Log("Connect To DispatchServer  ip : {0}  port : {1}", dsAddress.ip, dsAddress.port);
    dispatchServer.Open(dsAddress.ip, dsAddress.port);
}

void NetworkManager::OpenTownServer(std::string ip, int port) {
    LCon::Log("Connect To TownServer  ip : {0}  port : {1}", ip, port);
    townServer.Open(std::move(ip), port);
}

void NetworkManager::CloseTownServer() {
    if (townServer.GetConnectionState() == ConnectionState::Connected) {
        NetworkHelper::SendTSAccountBye();
        tsByeTime = LocalClock::Now();
        townServer.Update();
    }
    townServer.Close();
}

// ---- the current login

static constexpr float betweenLooks = 0.1f; // seconds, between two checks of a connection's state

void NetworkManager::BeginDSAuthSession(Ref<IAuthContext> context) {
    runner->StopAllRoutines();
    authContext = std::move(context);
    runner->StartRoutine(RunDSAuthSession());
}

Routine NetworkManager::RunDSAuthSession() {
    using enum ConnectionState;
    try {
        if (dispatchServer.GetConnectionState() == Disconnected) OpenDispatchServer();
        while (dispatchServer.GetConnectionState() == Connecting) YIELD(WaitForRealSeconds(betweenLooks));
        if (dispatchServer.GetConnectionState() == Connected) NetworkHelper::SendAuth(authContext);
        while (dispatchServer.GetConnectionState() != Disconnected) YIELD(WaitForRealSeconds(betweenLooks));
        authContext->OnDSDisconnected();
    } catch (...) {
        OnDSException(FailureUnderWay());
    }
}

void NetworkManager::BeginTSAuthSession(std::string ip, int port, Ref<IAuthContext> context) {
    GameManager->Connection->TownUrl = ip;
    GameManager->Connection->TownPort = port;
    runner->StopAllRoutines();
    authContext = std::move(context);
    CloseDispatchServer();
    runner->StartRoutine(RunTSAuthSession(std::move(ip), port));
}

Routine NetworkManager::RunTSAuthSession(std::string ip, int port) {
    using enum ConnectionState;
    // Waits for the responses of the previous town's server, because the requests that are still in the queue would be
    // lost with the connection. Gives up if that server is silent for some seconds, so that players can always leave.
    while (townServer.IsAwaitingResponse() && !townServer.IsHighLatency()) YIELD();
    CloseTownServer();
    constexpr double pause = 0.6, leastWait = 0.1; // seconds; the server needs a moment to end the previous session
    double since = (LocalClock::Now() - tsByeTime).Seconds();
    double rest = std::clamp(pause - since, leastWait, pause); // at most `pause`, even if a test has set the clock back
    if (since <= pause) YIELD(WaitForRealSeconds(float(rest)));
    try {
        if (townServer.GetConnectionState() == Disconnected) OpenTownServer(ip, port);
        while (townServer.GetConnectionState() == Connecting) YIELD(WaitForSeconds(betweenLooks));
        if (townServer.GetConnectionState() == Connected) NetworkHelper::SendTSAccountAuth(authContext);
        while (townServer.GetConnectionState() != Disconnected) YIELD(WaitForSeconds(betweenLooks));
        authContext->OnTSDisconnected();
    } catch (...) {
        OnTSException(FailureUnderWay());
    }
}

void NetworkManager::ReleaseAuthSessions() {
    if (runner) runner->StopAllRoutines();
    authContext = nullptr;
    CloseDispatchServer();
    if (townServer.GetConnectionState() == ConnectionState::Connecting) townServer.Close(); // its login has ended
}

void NetworkManager::EndAuthSessions() {
    ReleaseAuthSessions();
    CloseTownServer();
}
