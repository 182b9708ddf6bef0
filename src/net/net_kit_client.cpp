/*
 * Runs the connection to the town server and sends requests over it one at a time: the next one
 * leaves when the response to the first in the queue has come. Open, Close and the kit's callbacks
 * move the state between Disconnected, Connecting and Connected, and the end of a session empties
 * the queue. Update must be called regularly, because it pumps the kit, delivers delayed and fake
 * responses, releases dropped user data and watches for silence. Messages between players go past
 * the queue and expect no response. Failures reach the exception handler as a SystemResult.
 */
#include "net/net_kit_client.h"
#include "core/config/entry_meta_info.h"
#include "core/config/game_config.h"
#include "core/config/system_result.h"
#include "core/game/game_manager.h"
#include "engine/object/disposable.h"
#include "engine/object/guard.h"
#include "engine/time/local_clock.h"
#include "foundation/log/log_channels.h"
#include "net/net_stats.h"
#include "platform/eventlog/event_log_manager.h"
#include "protocol/message.h"

static double SecondsSince(DateTime t) { return (LocalClock::Now() - t).Seconds(); }

static SendContext ContextOf(P2POption option) { return {.reliable = option == P2POption::ReliableSend}; }

static void CountSent(const Record& message, size_t size) {
    if (GameConfig::Network->EnableNetStats) NetStats::LogSend(message.type(), size);
}

static void CountReceived(const Record& message, size_t size) {
    if (GameConfig::Network->EnableNetStats) NetStats::LogReceive(message.type(), size);
}

static std::string Described(const RecordType& type) { return Format("msgid:{0}, msgtype:{1}", type.id, type.name); }

static std::string Described(const NetProblem& p) {
    return Format("errorType:{0}, detailType:{1}", Name(p.error), p.comment);
}

static void GiveUp(const Ref<Obj>& userData) { // releases what the request has locked
    if (auto disposable = As<Disposable>(userData)) disposable->Dispose();
}

NetKitClient::NetKitClient(bool enableACR, Handlers handlers) : handlers(std::move(handlers)), enableACR(enableACR) {
    if (!enableACR) kit.times.silence = 15; // without recovery, the client waits longer before it gives up
    // The callbacks capture this, so the client must stay at the same address for as long as the
    // kit can call them.
    kit.onJoin = [this](const NetProblem& problem) { OnServerJoin(problem); };
    kit.onLeave = [this](const NetProblem&) { OnServerLeave(); };
    kit.onMessage = [this](HostId sender, std::string_view unit) { OnReceiveUserMessage(sender, unit); };
    kit.onOffline = [this] { isOffline = true; };
    kit.onOnline = [this] { isOffline = false; };
    kit.onPeerJoin = [this](const Membership& m) { OnP2PMemberJoin(m); };
    kit.onPeerLeave = [this](const Membership& m) { OnP2PMemberLeave(m); };
    // Warnings end in the log. Errors and exceptions also go to the exception handler.
    kit.onWarning = [](const NetProblem& p) { NCon::LogWarning("[OnWarning] " + Described(p)); };
    kit.onError = [this](const NetProblem& p) {
        LogAndReport(SystemResultCode::Network_NetKitError, "[OnError] " + Described(p));
    };
    kit.onException = [this](HostId remote, const std::exception& e) {
        LogAndReport(SystemResultCode::Network_NetKitException,
            Format("[OnException] remoteId:{0}, exception:{1}", remote, e.what()), std::current_exception());
    };
}

bool NetKitClient::IsOffline() const {
    // The queue includes the request that is already on its way. With a limit of 3, one pending
    // and two waiting requests count as a bad network. While disconnected, neither the queue nor
    // the latency matters, just what the kit has reported.
    bool slow = int(messages.size()) >= GameConfig::Network->PendingMsgCountForBadNetwork || latencyAlert;
    return isOffline || (state != ConnectionState::Disconnected && slow);
}

// Starts to connect and returns at once. Whether it worked is known when OnServerJoin is called. A
// second call while connecting or connected changes nothing.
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
    late.clear(); // otherwise late responses would be taken for those of the new session
    isOffline = false;
    // The range is checked before the cast, which would otherwise turn port 70000 into 4464. The
    // attempt itself is counted as a request, so that the latency check also covers a slow
    // connection. OnServerJoin counts the response.
    if (std::in_range<uint16_t>(port) && kit.Connect({{serverAddr, uint16_t(port)}, {}, enableACR}))
        return CountRequest();
    // Set before the report, so that a handler that calls Open again is not turned away.
    state = ConnectionState::Disconnected;
    DCon::LogWarning("NetworkFailed");
    LogAndReport(SystemResultCode::Network_ConnectionFailed,
        Format("[Open] Leave, cannot connect to town server, ip:{0}, port:{1}", serverAddr, serverPort));
}

void NetKitClient::OnServerJoin(const NetProblem& problem) {
    bool joined = problem.error == NetError::None;
    state = joined ? ConnectionState::Connected : ConnectionState::Disconnected;
    isOffline = !joined;
    if (joined) return CountResponse();
    // State and queue are settled before the handler hears of the failure, so that it can start a
    // new attempt from there.
    ClearQueue();
    DCon::LogWarning("NetworkFailed");
    Report(SystemResultCode::Network_ConnectionFailed, problem.comment);
}

void NetKitClient::OnServerLeave() {
    state = ConnectionState::Disconnected;
    ClearQueue();
    // A lost session goes to the disconnection handler, not to the exception handler as a failed
    // attempt to connect does.
    Call(handlers.disconnectionHandler);
}

// Ends the session without calling a handler. Whoever closes because of a problem reports it
// separately, as UpdateLatencyAndTimeout does.
void NetKitClient::Close() {
    isOffline = false;
    if (state == ConnectionState::Disconnected) return;
    state = ConnectionState::Disconnected;
    kit.Disconnect();
    ClearQueue();
}

// ---- requests and their responses

void NetKitClient::Send(Ref<Record> request, Ref<Obj> userData) {
    // Without a connection, the request is given up without a report, and its user data waits in
    // dropped for the next Update.
    if (state != ConnectionState::Connected) return dropped.push_back(std::move(userData));
    messages.push_back({std::move(request), std::move(userData)});
    // Counts the request when it is queued, not when it is sent, so time spent behind others is
    // part of the latency.
    CountRequest();
    InternalSendQueue();
}

// Sends the next request, unless one is pending. If it can't be sent, drops it and tries the one after it.
void NetKitClient::InternalSendQueue() {
    if (state == ConnectionState::Disconnected) return NCon::LogWarning("[InternalSendQueue] connection closed");
    // Stops at a request that is already sent, or as soon as one could be sent. If A and B can't
    // be sent but C can, A and B are dropped and C is pending.
    while (!messages.empty() && !messages.front().IsSent && !SendNextRequest()) {
        dropped.push_back(std::move(messages.front().UserData));
        messages.pop_front();
        // Balances the CountRequest of Send, because no response will come for this one.
        CountResponse();
    }
}

bool NetKitClient::SendNextRequest() {
    // Marked before the attempt. If a handler calls Send during a failure report,
    // InternalSendQueue sees the mark and doesn't start the same request twice.
    messages.front().IsSent = true;
    // A reference of its own, so that the request can still be named in a report whatever happens
    // to the queue.
    auto request = messages.front().Req;
    std::string frame;
    try {
        frame = WriteMessage(*request);
    } catch (const FormatError&) {
        LogAndReport(SystemResultCode::Network_SerialzationFailed,
            "[InternalSendQueue] cannot serialize message, " + Described(request->type()), std::current_exception());
        return false;
    }
    if (!Transmit(frame, {})) {
        LogAndReport(SystemResultCode::Network_SendFailed,
            "[InternalSendQueue] cannot send message, " + Described(request->type()));
        return false;
    }
    // The time limit in UpdateLatencyAndTimeout runs from here. Messages between players don't set
    // it, so they can't prolong the wait for a response.
    msgSentTime = LocalClock::Now();
    CountSent(*request, frame.size());
    return true;
}

bool NetKitClient::Transmit(const std::string& frame, SendContext context) {
    if (!fakeServer) return kit.Send(context, frame);
    // A frame begins with the four bytes of the message ID, and the rest is the body. The fake
    // response is put aside for Update rather than dispatched here, because OnResponse would
    // otherwise remove the request while it is still being sent. If the fake server returns null,
    // the request stays pending.
    auto request = FindRequest(MessageIdOf(frame));
    if (!request) return true; // messages between players have no response
    if (auto response = fakeServer(*ReadMessage(*request, std::string_view(frame).substr(sizeof(int32_t)))))
        fakeResponses.push_back(WriteMessage(*response));
    return true;
}

// kit.Pump(), in Update, calls this for each message from the server.
void NetKitClient::OnReceiveUserMessage(HostId sender, std::string_view unit) {
    int delay = GameConfig::Network->MessageAckDelayInSec; // for testing the game with a slow server
    if (delay < 1) return Dispatch(sender, unit);
    // Copies the bytes, since the view doesn't own them and the message is read later. With a
    // delay of 2, a message that arrives at second 10 is due at second 12.
    late.push_back({LocalClock::Now() + Seconds(delay), sender, std::string(unit)});
}

void NetKitClient::Dispatch(HostId sender, std::string_view unit) {
    int32_t id = MessageIdOf(unit);
    auto type = FindMessage(id);
    if (!type) {
        // In compatibility mode, messages that this client doesn't know are skipped. Otherwise
        // they are reported.
        if (GameManager->EntryMeta && GameManager->EntryMeta->CompatibilityMode) return;
        return LogAndReport(
            SystemResultCode::Network_UnknownMessage, Format("[OnReceived] Leave, unknown message, msgid:{0}", id));
    }
    // Read passes the type's name first and its ID second, which is why {1} stands before {0} in
    // this text.
    auto message =
        Read(*type, unit.substr(sizeof id), "[OnReceived] Leave, cannot deserialize message, msgid:{1}, msgtype:{0}");
    if (!message) return;
    CountReceived(*message, unit.size());
    auto& log = EventLogManager::Instance();
    // The order decides who gets what: routes go out with their sender, notices with no host. What
    // is neither counts as the response to the pending request and gets its user data.
    if (As<Orvo::RouteBase>(message)) {
        log.SetSceneData(EventKeys::NetRoute, type->name);
        handlers.messageHandler(message, nullptr, sender);
    } else if (As<Orvo::NotiBase>(message)) {
        log.SetSceneData(EventKeys::NetNoti, type->name);
        handlers.messageHandler(message, nullptr, noHost);
    } else
        OnResponse(message);
}

Ref<Record> NetKitClient::Read(const RecordType& type, std::string_view bytes, const char* complaint) {
    std::string fault;
    auto message = ReadMessage(type, bytes, &fault);
    // ReadMessage returned null instead of throwing, so the exception for the report is made here
    // from its description of the fault.
    if (!message)
        LogAndReport(SystemResultCode::Network_DeserialzationFailed, Format(complaint, type.name, type.id),
            std::make_exception_ptr(FormatError(fault)));
    return message;
}

// Only one request is pending at a time, so every response belongs to that one.
void NetKitClient::OnResponse(Ref<Record> response) {
    // Nothing is pending, for instance because the queue has been cleared, so there is nobody to
    // give the response to.
    if (messages.empty()) return;
    auto userData = std::move(messages.front().UserData);
    // The request leaves the queue before the handler runs, so that a Send in the handler can move
    // the queue on. With A and B queued, the response to A removes A. If the handler then sends C,
    // B goes out at once and C waits behind it.
    messages.pop_front();
    CountResponse();
    EventLogManager::Instance().SetSceneData(EventKeys::NetAck, response->type().name);
    Guard("response", [&] { handlers.messageHandler(response, userData, noHost); });
    // The handler may have closed the connection, so the state is checked again.
    if (state == ConnectionState::Connected) InternalSendQueue();
}

// ---- messages between players

void NetKitClient::SendRoute(Ref<Record> route, P2POption p2pOption) try {
    // A message between players is not kept for later: without a connection it is dropped without
    // a report.
    if (state != ConnectionState::Connected) return;
    std::string frame = WriteMessage(*route);
    if (Transmit(frame, ContextOf(p2pOption))) return CountSent(*route, frame.size());
    LogAndReport(
        SystemResultCode::Network_SendFailed, "[SendRoute] Leave, cannot send message, " + Described(route->type()));
} catch (const FormatError&) {
    LogAndReport(SystemResultCode::Network_SerialzationFailed,
        "[SendRoute] Leave, cannot serialize message, " + Described(route->type()), std::current_exception());
}

void NetKitClient::SendRouteTo(HostId groupId, Ref<Record> route, P2POption p2pOption) try {
    if (state != ConnectionState::Connected) return;
    // The fake server just gets to see the message. What it returns is ignored.
    if (fakeServer) {
        fakeServer(*route);
        return;
    }
    // Encodes the body alone, because OnSendRoute and OnReceiveRmi get the type as a separate
    // argument.
    std::string bytes = Encode(*route);
    if (OnSendRoute(groupId, *route, ContextOf(p2pOption), bytes)) return CountSent(*route, bytes.size());
    LogAndReport(SystemResultCode::Network_SendRmiFailed,
        Format("[SendRoute] Leave, cannot send rmi message, groupId:{0}, msgtype:{1}", groupId, route->type().name));
} catch (const FormatError&) {
    LogAndReport(SystemResultCode::Network_SerialzationFailed,
        Format("[SendRoute] Leave, cannot serialize message, groupId:{0}, msgtype:{1}", groupId, route->type().name),
        std::current_exception());
}

// A subclass that sends to groups must override this. The false returned here makes SendRouteTo
// report Network_SendRmiFailed.
bool NetKitClient::OnSendRoute(HostId, const Record&, SendContext, std::string_view) {
    NCon::LogError("Override this");
    return false;
}

void NetKitClient::OnReceiveRmi(HostId sender, const RecordType& type, std::string_view bytes) {
    const char* const complaint = "[OnReceiveRmi] Leave, cannot deserialize message, msgType:{0}";
    bool isFromServer = sender == serverHost; // a bad message from another player must not end the game
    // Read reports a failure to the exception handler, ReadMessage just returns null. So bad bytes
    // from a player end in a warning.
    auto route = isFromServer ? Read(type, bytes, complaint) : ReadMessage(type, bytes);
    if (!route && !isFromServer) LCon::LogWarning(Format(complaint, type.name));
    if (!route) return;
    CountReceived(*route, bytes.size());
    handlers.messageHandler(route, nullptr, sender);
}

// ---- once a frame

void NetKitClient::Update() {
    // Disposes the user data only now, because senders add their locks to it after Send.
    for (auto& userData : std::exchange(dropped, {})) GiveUp(userData);
    // Requests dropped from here on keep their user data until the next Update.
    kit.Pump();
    while (!late.empty() && late.front().due <= LocalClock::Now()) {
        // Taken out of the list before Dispatch, because a handler may call Open, which clears the
        // list.
        auto message = std::move(late.front());
        late.pop_front();
        Dispatch(message.sender, message.unit);
    }
    // The count is fixed before the loop. Responses that the handlers cause by sending new
    // requests wait for the next call, or a handler that answers each response with a request
    // would keep the loop going for good.
    for (size_t n = fakeResponses.size(); n; --n) {
        std::string response = std::move(fakeResponses.front());
        fakeResponses.pop_front();
        Dispatch(serverHost, response);
    }
    UpdateLatencyAndTimeout();
}

void NetKitClient::UpdateLatencyAndTimeout() {
    auto& settings = *GameConfig::Network;
    // Measured from the last response, or from the first request if none has come since. With
    // limits of 3 and 8 seconds, a wait of 5 sets latencyWait but not latencyAlert.
    double waiting = latencyCheckMsgCount > 0 ? SecondsSince(latencyCheckUpdatedAt) : 0;
    latencyWait = latencyCheckMsgCount > 0 && waiting >= settings.WaitingSecForHighLatencyWait;
    latencyAlert = latencyCheckMsgCount > 0 && waiting >= settings.WaitingSecForHighLatencyAlert;

    constexpr double afterFocus = 5; // seconds; responses that came while the player was away may still be unread
    // No time limit applies while nothing is queued, while the kit is offline, or in the first 5
    // seconds after the game has regained focus.
    if (messages.empty() || isOffline || SecondsSince(GameManager->applicationFocusedAt) <= afterFocus) return;
    if (SecondsSince(msgSentTime) <= settings.NetworkNotRespondingTimeInSec) return;
    // Closes first, so that the handler finds a closed connection and can open a new one. The
    // address is kept, and the report still names it.
    Close();
    Report(SystemResultCode::Network_NotResponding);
}

void NetKitClient::CountRequest() {
    // The clock starts when the count goes from 0 to 1. Further requests don't restart it, or
    // steady sending would hide a silent server.
    if (latencyCheckMsgCount++ == 0) latencyCheckUpdatedAt = LocalClock::Now();
}

void NetKitClient::CountResponse() {
    // Stays at 0 if ClearQueue has already reset the count. A response restarts the clock for the
    // others: with three requests out and a response at second 4, the wait for the other two
    // counts from 4.
    latencyCheckMsgCount = std::max(latencyCheckMsgCount - 1, 0);
    latencyCheckUpdatedAt = LocalClock::Now();
}

void NetKitClient::ClearQueue() {
    latencyCheckMsgCount = 0;
    // Empties the queue before anything is disposed, so that code called by Dispose can't change
    // the list that this loop walks through.
    for (auto& item : std::exchange(messages, {})) GiveUp(item.UserData);
}

void NetKitClient::Report(SystemResultCode code, std::string log, std::exception_ptr exception) {
    Ref<SystemResult> result = SystemResult::New(serverAddr, serverPort, code);
    Call(handlers.exceptionHandler, result->SetLog(std::move(log))->SetException(std::move(exception)));
}

void NetKitClient::LogAndReport(SystemResultCode code, std::string log, std::exception_ptr exception) {
    // Logged first, because the text is moved into the report.
    NCon::LogError(log);
    Report(code, std::move(log), std::move(exception));
}

// Counts as connected without Open. From then on, Transmit hands frames to this function instead
// of the kit.
void NetKitClient::UseFakeServer(Fn<Ref<Record>(const Record&)> server) {
    fakeServer = std::move(server);
    state = ConnectionState::Connected;
}

void NetKitClient::PrintStats() const {
    // One snapshot for all lines, so that the figures belong to the same moment.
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
