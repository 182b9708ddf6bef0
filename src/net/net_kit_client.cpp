#include "net/net_kit_client.h"
#include "core/game/game_manager.h"
#include "core/startup/entry_meta_info.h"
#include "engine/time/local_clock.h"
#include "net/net_message_context.h"
#include "net/net_stats.h"
#include "platform/console/log_channels.h"
#include "platform/eventlog/event_log_manager.h"
#include "protocol/message.h"
#include "state/game_config.h"
#include "state/system_result.h"

static double SecondsSince(DateTime t) { return (LocalClock::Now() - t).Seconds(); }

static SendContext ContextOf(P2POption option) { return {.reliable = option == P2POption::ReliableSend}; }

static void Count(const Record& message, size_t size) {
    if (GameConfig::Network->EnableNetStats) NetStats::Log(message.type(), size);
}

NetKitClient::NetKitClient(bool enableACR, Handlers handlers) : handlers(std::move(handlers)), enableACR(enableACR) {
    kit.onJoin = [this](const NetProblem& problem) { OnServerJoin(problem); };
    kit.onLeave = [this](const NetProblem&) {
        state = ConnectionState::Disconnected;
        ClearQueue();
        Call(this->handlers.disconnection);
    };
    kit.onMessage = [this](HostId sender, std::string_view unit) {
        int delay = GameConfig::Network->MessageAckDelayInSec; // to see how the game bears a slow server
        if (delay < 1) return OnReceiveUserMessage(sender, unit);
        late.push_back({LocalClock::Now() + Seconds(delay), sender, std::string(unit)});
    };
    kit.onOffline = [this] { isOffline = true; };
    kit.onOnline = [this] { isOffline = false; };
    kit.onWarning = [](const NetProblem& p) { NCon::LogWarning("[OnWarning] {0}, {1}", Name(p.error), p.comment); };
    kit.onError = [this](const NetProblem& p) {
        auto text = Format("[OnError] {0}, {1}", Name(p.error), p.comment);
        NCon::LogError(text);
        Report(SystemResultCode::Network_NetKitError, text);
    };
    kit.onException = [this](HostId remote, const std::exception& e) {
        auto text = Format("[OnException] remoteId:{0}, exception:{1}", remote, e.what());
        NCon::LogError(text);
        Report(SystemResultCode::Network_NetKitException, text);
    };
}

bool NetKitClient::IsOffline() const {
    bool slow = int(messages.size()) >= GameConfig::Network->PendingMsgCountForBadNetwork || latencyAlert;
    return isOffline || (state != ConnectionState::Disconnected && slow);
}

void NetKitClient::Open(std::string ip, int port) {
    if (state != ConnectionState::Disconnected) {
        bool waiting = state == ConnectionState::Connecting;
        NCon::LogWarning(waiting ? "[Open] Leave, waiting" : "[Open] Leave, already opened");
        return;
    }
    serverAddr = std::move(ip);
    serverPort = port;
    state = ConnectionState::Connecting;
    ClearQueue();
    isOffline = false;
    if (kit.Connect({{serverAddr, uint16_t(port)}, {}, enableACR})) {
        CountExchange();
        return;
    }
    state = ConnectionState::Disconnected;
    auto text = Format("[Open] Leave, cannot connect to town server, ip:{0}, port:{1}", serverAddr, serverPort);
    NCon::LogError(text);
    DCon::LogWarning("NetworkFailed");
    Report(SystemResultCode::Network_ConnectionFailed, text);
}

void NetKitClient::OnServerJoin(const NetProblem& problem) {
    bool joined = problem.error == NetError::None;
    state = joined ? ConnectionState::Connected : ConnectionState::Disconnected;
    isOffline = !joined;
    if (joined) return CountAnswer();
    ClearQueue();
    DCon::LogWarning("NetworkFailed");
    Report(SystemResultCode::Network_ConnectionFailed, problem.comment);
}

void NetKitClient::Close() {
    isOffline = false;
    if (state == ConnectionState::Disconnected) return;
    ClearQueue();
    kit.Disconnect();
    state = ConnectionState::Disconnected;
}

// ---- requests and their answers

void NetKitClient::Send(Ref<Record> request, Ref<NetMessageContext> context) {
    if (state != ConnectionState::Connected) {
        dropped.push_back(std::move(context));
        return;
    }
    messages.push_back({std::move(request), std::move(context)});
    CountExchange();
    InternalSendQueue();
}

void NetKitClient::InternalSendQueue() {
    if (state == ConnectionState::Disconnected) return NCon::LogWarning("[InternalSendQueue] connection closed");
    if (messages.empty() || std::exchange(messages.front().IsSent, true)) return;
    auto request = messages.front().Req;
    std::string frame;
    try {
        frame = WriteMessage(*request);
    } catch (const FormatError&) {
        DropHead();
        CountAnswer();
        auto text = Format("[InternalSendQueue] cannot serialize message, msgid:{0}, msgtype:{1}", request->type().id,
            request->type().name);
        NCon::LogError(text);
        return Report(SystemResultCode::Network_SerialzationFailed, text, std::current_exception());
    }
    if (!Transmit(frame, {})) {
        DropHead();
        auto text = Format("[InternalSendQueue] cannot send message, msgid:{0}, msgtype:{1}", request->type().id,
            request->type().name);
        NCon::LogError(text);
        return Report(SystemResultCode::Network_SendFailed, text);
    }
    msgSentTime = LocalClock::Now();
    msgSentNotRecv = true;
    Count(*request, frame.size());
}

bool NetKitClient::Transmit(const std::string& frame, SendContext context) {
    if (!pretended) return kit.Send(context, frame);
    auto request = FindRequest(MessageIdOf(frame));
    if (!request) return true; // a route
    if (auto answer = pretended(*ReadMessage(*request, std::string_view(frame).substr(sizeof(int32_t)))))
        pretendedAnswers.push_back(WriteMessage(*answer));
    return true;
}

void NetKitClient::DropHead() {
    auto context = std::move(messages.front().context);
    messages.pop_front();
    if (context) context->Dispose(); // its models must not stay locked
}

void NetKitClient::OnReceiveUserMessage(HostId sender, std::string_view unit) {
    int32_t id = MessageIdOf(unit);
    auto type = FindMessage(id);
    if (!type) {
        if (GameManager->EntryMeta && GameManager->EntryMeta->CompatibilityMode) return;
        auto text = Format("[OnReceived] Leave, unknown message, msgid:{0}", id);
        NCon::LogError(text);
        return Report(SystemResultCode::Network_UnknownMessage, text);
    }
    auto message = ReadMessage(unit);
    if (!message) {
        auto text = Format("[OnReceived] Leave, cannot deserialize message, msgid:{0}, msgtype:{1}", id, type->name);
        NCon::LogError(text);
        return Report(SystemResultCode::Network_DeserialzationFailed, text);
    }
    Count(*message, unit.size());
    auto& log = EventLogManager::Instance();
    if (As<Orvo::RouteBase>(message)) {
        log.SetSceneData(EventKeys::NetRoute, type->name);
        handlers.message(message, nullptr, sender);
    } else if (As<Orvo::NotiBase>(message)) {
        log.SetSceneData(EventKeys::NetNoti, type->name);
        handlers.message(message, nullptr, noHost);
    } else
        OnAnswer(message);
}

// Whichever answer comes belongs to the request that is under way.
void NetKitClient::OnAnswer(Ref<Record> answer) {
    if (!messages.empty()) {
        auto context = std::move(messages.front().context);
        messages.pop_front();
        CountAnswer();
        EventLogManager::Instance().SetSceneData(EventKeys::NetAck, answer->type().name);
        Guard("answer", [&] { handlers.message(answer, context, noHost); });
    }
    msgSentNotRecv = false;
    if (state == ConnectionState::Connected) InternalSendQueue();
}

// ---- what goes to other players, and comes from them

void NetKitClient::SendRoute(Ref<Record> route, P2POption p2pOption) {
    if (state != ConnectionState::Connected) return;
    std::string frame = WriteMessage(*route);
    if (Transmit(frame, ContextOf(p2pOption))) return Count(*route, frame.size());
    auto text =
        Format("[SendRoute] Leave, cannot send message, msgid:{0}, msgtype:{1}", route->type().id, route->type().name);
    NCon::LogError(text);
    Report(SystemResultCode::Network_SendFailed, text);
}

void NetKitClient::SendRouteTo(HostId groupId, Ref<Record> route, P2POption p2pOption) {
    if (state != ConnectionState::Connected) return;
    if (pretended) {
        pretended(*route);
        return;
    }
    std::string bytes = Encode(*route);
    if (OnSendRoute(groupId, *route, ContextOf(p2pOption), bytes)) return Count(*route, bytes.size());
    auto text =
        Format("[SendRoute] Leave, cannot send rmi message, groupId:{0}, msgtype:{1}", groupId, route->type().name);
    NCon::LogError(text);
    Report(SystemResultCode::Network_SendRmiFailed, text);
}

bool NetKitClient::OnSendRoute(HostId, const Record&, SendContext, std::string_view) { return false; }

void NetKitClient::OnReceiveRmi(HostId sender, const RecordType& type, std::string_view bytes) {
    auto route = ReadMessage(type, bytes);
    if (route) {
        Count(*route, bytes.size());
        return handlers.message(route, nullptr, sender);
    }
    auto text = Format("[OnReceiveRmi] Leave, cannot deserialize message, msgType:{0}", type.name);
    NCon::LogError(text);
    Report(SystemResultCode::Network_DeserialzationFailed, text);
}

// ---- once a frame

void NetKitClient::Update() {
    for (auto& context : std::exchange(dropped, {})) // by now the sender has named what he locked
        if (context) context->Dispose();
    kit.Pump();
    while (!late.empty() && late.front().due <= LocalClock::Now()) {
        auto message = std::move(late.front());
        late.pop_front();
        OnReceiveUserMessage(message.sender, message.unit);
    }
    for (size_t n = pretendedAnswers.size(); n; --n) {
        std::string answer = std::move(pretendedAnswers.front());
        pretendedAnswers.pop_front();
        OnReceiveUserMessage(serverHost, answer);
    }
    CheckResponse();
}

void NetKitClient::CheckResponse() {
    auto& settings = *GameConfig::Network;
    double waiting = latencyCheckMsgCount > 0 ? SecondsSince(latencyCheckUpdatedAt) : 0;
    latencyWait = latencyCheckMsgCount > 0 && waiting >= settings.WaitingSecForHighLatencyWait;
    latencyAlert = latencyCheckMsgCount > 0 && waiting >= settings.WaitingSecForHighLatencyAlert;

    constexpr double afterFocus = 5; // what came while the player was away is still on its way
    if (!msgSentNotRecv || isOffline || SecondsSince(GameManager->applicationFocusedAt) <= afterFocus) return;
    if (SecondsSince(msgSentTime) <= settings.NetworkNotRespondingTimeInSec) return;
    Close();
    Report(SystemResultCode::Network_NotResponding);
}

void NetKitClient::CountExchange() {
    if (latencyCheckMsgCount++ == 0) latencyCheckUpdatedAt = LocalClock::Now();
}

void NetKitClient::CountAnswer() {
    latencyCheckMsgCount = std::max(latencyCheckMsgCount - 1, 0);
    latencyCheckUpdatedAt = LocalClock::Now();
}

void NetKitClient::ClearQueue() {
    for (auto& item : std::exchange(messages, {}))
        if (item.context) item.context->Dispose();
    latencyCheckMsgCount = 0;
    msgSentNotRecv = false;
}

void NetKitClient::Report(SystemResultCode code, std::string log, std::exception_ptr exception) {
    Ref<SystemResult> result = SystemResult::New(serverAddr, serverPort, code);
    Call(handlers.exception, result->SetLog(std::move(log))->SetException(std::move(exception)));
}

void NetKitClient::UseServer(Fn<Ref<Record>(const Record&)> server) {
    pretended = std::move(server);
    state = ConnectionState::Connected;
}

void NetKitClient::PrintStats() const {
    auto s = kit.Statistics();
    DevCon::LogWarning("LocalHostID : {0}", kit.LocalId());
    DevCon::LogWarning("Server UDP Enabled : {0}", s.serverUdp);
    DevCon::LogWarning("Direct P2P Enabled Peer Count : {0}", s.directPeers);
    DevCon::LogWarning("Remote Peer Count : {0}", s.remotePeers);
    for (auto& [name, traffic] : {std::pair("TCP", s.tcp), std::pair("UDP", s.udp)}) {
        DevCon::LogWarning("Total {0} Send Bytes : {1:N0}", name, traffic.bytesSent);
        DevCon::LogWarning("Total {0} Receive Bytes : {1:N0}", name, traffic.bytesReceived);
        DevCon::LogWarning("Total {0} Send Count : {1:N0}", name, traffic.sent);
        DevCon::LogWarning("Total {0} Receive Count : {1:N0}", name, traffic.received);
    }
}
