#pragma once
#include "core/config/system_result_code.h"
#include "engine/net/net_connection.h"
#include "engine/object/date_time.h"
#include "net/connection_types.h"
#include "protocol/record.h"
#include <deque>

class SystemResult;

// One connection to a server. Requests wait in a queue. Each is sent once the previous one has received its response.
class NetKitClient {
public:
    // Receives the message. A response comes with the user data of its request. A route, which is a message between
    // players, comes with its sender.
    using MessageHandler = Action<Ref<Record>, Ref<Obj>, HostId>;
    struct Handlers {
        MessageHandler messageHandler;
        Action<Ref<SystemResult>> exceptionHandler;
        Action<> disconnectionHandler; // called when the server or the network has ended the connection
    };
    NetKitClient(bool enableACR, Handlers handlers); // enableACR: resumes the session after an outage
    virtual ~NetKitClient() = default;

    ConnectionState GetConnectionState() const { return state; }
    bool IsOffline() const; // true: the connection is interrupted, or the server is so slow that players should know
    bool IsHighLatency() const { return state != ConnectionState::Disconnected && latencyWait; }
    bool IsAwaitingResponse() const { return !messages.empty(); }
    HostId GetLocalHostID() const { return kit.LocalId(); }
    bool GetPublicAddress(NetAddress& endPoint) const { return kit.GetPublicAddress(endPoint); }

    void Open(std::string ip, int port);
    void Close();
    void Quit() { Close(); }
    void Update(); // called once a frame
    void PrintStats() const;

    void Send(Ref<Record> request, Ref<Obj> userData); // disposes a Disposable userData if there will be no response
    void SendRoute(Ref<Record> route, P2POption p2pOption); // sends the route to the server
    void SendRouteTo(HostId groupId, Ref<Record> route, P2POption p2pOption);

    // `server` responds to requests in place of a real server, in the next Update. If it returns null, there is no
    // response. SendRouteTo also passes its messages to `server`, but SendRoute doesn't.
    void UseFakeServer(Fn<Ref<Record>(const Record&)> server);

protected:
    virtual bool OnSendRoute(HostId groupId, const Record& route, SendContext context, std::string_view bytes);
    virtual void OnP2PMemberJoin(const Membership&) {}
    virtual void OnP2PMemberLeave(const Membership&) {}
    void OnReceiveRmi(HostId sender, const RecordType& type, std::string_view bytes);
    NetConnection kit;

private:
    struct MessageItem {
        Ref<Record> Req;
        Ref<Obj> UserData;
        bool IsSent = false;
    };
    struct LateMessage {
        DateTime due;
        HostId sender;
        std::string unit;
    };
    void OnServerJoin(const NetProblem& problem);
    void OnServerLeave();
    void OnReceiveUserMessage(HostId sender, std::string_view unit);
    void Dispatch(HostId sender, std::string_view unit); // a unit: the id of a message, then its bytes
    // Reads a message. If this fails, reports the failure and returns null.
    Ref<Record> Read(const RecordType& type, std::string_view bytes, const char* complaint);
    void OnResponse(Ref<Record> response);
    void InternalSendQueue();
    bool Transmit(const std::string& frame, SendContext context);
    bool SendNextRequest();
    void ClearQueue();
    void UpdateLatencyAndTimeout();
    void CountRequest();
    void CountResponse();
    void Report(SystemResultCode code, std::string log = "", std::exception_ptr exception = nullptr);
    void LogAndReport(SystemResultCode code, std::string log, std::exception_ptr exception = nullptr);

    const Handlers handlers;
    const bool enableACR;
    ConnectionState state = ConnectionState::Disconnected;
    std::string serverAddr;
    int serverPort = 0;

    std::deque<MessageItem> messages;
    std::deque<LateMessage> late;  // held back for MessageAckDelayInSec
    std::vector<Ref<Obj>> dropped; // user data of requests that couldn't be sent; Update disposes it
    bool isOffline = false;
    DateTime msgSentTime; // when the pending request was sent

    int latencyCheckMsgCount = 0; // requests without a response so far; connecting counts as one
    DateTime latencyCheckUpdatedAt;
    bool latencyWait = false, latencyAlert = false;

    Fn<Ref<Record>(const Record&)> fakeServer; // set by UseFakeServer; null: there is a real server
    std::deque<std::string> fakeResponses;
};
