#include "platform/native/notice_net_client.h"
#include "core/game/game_manager.h"
#include "foundation/files/shipped_settings.h"
#include "foundation/log/log_channels.h"
#include "foundation/socket/net_socket.h"
#include "foundation/socket/net_util.h"
#include "foundation/text/json_util.h"
#include "foundation/time/loop_timer.h"
#include "state/session/account_info.h"
#include "state/session/connection_info.h"
#include <map>
#include <stdexcept>

namespace {
enum FrameKind : char { ID_Normal, ID_NormalRet, ID_Register, ID_RegisterRet }; // a frame's first byte

struct NoticeClientState final : Obj {
    NoticeClientState();
    Ref<ClientSocket> mSocket = New<ClientSocket>();
    std::map<int32_t, Fn<Ref<NoticeNetMessageBase>()>> mMessages;
    std::string sessionId, sessionToken; // from the server; a new session restarts the indices
    int32_t sendIndex = 0, recvIndex = -1;
    bool mIsBegining = false;
};
PerGame<NoticeClientState> notices;

void WriteInt32(std::string& frame, int32_t number) { // little-endian
    for (int shift = 0; shift < 32; shift += 8) frame += char(uint32_t(number) >> shift);
}

int32_t ReadInt32(std::string_view& frame) {
    if (frame.size() < 4) throw std::runtime_error("a notice is truncated");
    uint32_t number = 0;
    for (int i = 0; i < 4; ++i) number |= uint32_t(uint8_t(frame[i])) << 8 * i;
    frame.remove_prefix(4);
    return int32_t(number);
}

void OnConnected(const std::string& error) {
    if (!error.empty()) return NoticeNetClient::Reconnect();
    std::string frame{ID_Register};
    NetUtil::WriteMyString(frame, notices->sessionId);
    NetUtil::WriteMyString(frame, notices->sessionToken);
    notices->mSocket->Send(frame);
}

void OnRegistrComplete(std::string_view frame) {
    std::string sessionId = NetUtil::ReadMyString(frame), sessionToken = NetUtil::ReadMyString(frame);
    if (sessionId != notices->sessionId) {
        notices->sendIndex = 0;
        notices->recvIndex = -1;
    }
    notices->sessionId = sessionId;
    notices->sessionToken = sessionToken;
    NoticeNetClient::Send(
        PlayerLoginRst{GameManager->Account->UserID(), std::to_string(GameManager->Connection->GlobalSessionKey)});
}

void OnNotice(std::string_view frame) {
    ReadInt32(frame); // skips the last index that the server received
    int32_t index = ReadInt32(frame), id = ReadInt32(frame);
    std::string fields = NetUtil::ReadMyString(frame);
    notices->recvIndex = index;
    NoticeNetClient::SendReceipt(index);
    auto make = At(notices->mMessages, id);
    if (!make) return LCon::LogError("通知服务器找不到对应消息 : {0}", id);
    auto message = make();
    message->Read(JsonUtil::ReadObject(fields));
    message->OnReceive();
}

void OnReceived(std::string_view frame) {
    if (frame.starts_with(char(ID_Normal))) OnNotice(frame.substr(1));
    if (frame.starts_with(char(ID_RegisterRet))) OnRegistrComplete(frame.substr(1));
}

NoticeClientState::NoticeClientState() {
    mSocket->OnConnected = &OnConnected;
    mSocket->OnReceived = &OnReceived;
    mSocket->OnClosed = [](int, std::string) { NoticeNetClient::Reconnect(); };
    mMessages[NetUtil::GetMessageId(PlayerLoginAck::Type)] = &New<PlayerLoginAck>;
    mMessages[NetUtil::GetMessageId(PaymentCallbackNoti::Type)] = &New<PaymentCallbackNoti>;
}
}

namespace NoticeNetClient {
void Start() { notices->mIsBegining = true; }

void Connect() {
    ShippedSettings deployment("deployment.ini");
    std::string ip = deployment.Get("NoticeServerIp");
    int port = 0;
    if (!ip.empty() && Parse(deployment.Get("NoticeServerPort"), port)) notices->mSocket->Connect(ip, port);
}

void Reconnect() {
    LoopTimerManager::GetInstance().AddClockTimer(5, [](Ref<LoopTimer>) {
        if (notices->mIsBegining) Connect();
    });
}

void Close() { notices->mSocket->Close(); }

void Stop() {
    notices->mIsBegining = false;
    Close();
}

void RegisterMessage(std::string_view type, Fn<Ref<NoticeNetMessageBase>()> make) {
    notices->mMessages[NetUtil::GetMessageId(type)] = std::move(make);
}

void Send(std::string_view type, const std::string& json) {
    std::string frame{ID_Normal};
    WriteInt32(frame, notices->recvIndex);
    WriteInt32(frame, notices->sendIndex++);
    WriteInt32(frame, NetUtil::GetMessageId(type));
    NetUtil::WriteMyString(frame, json);
    notices->mSocket->Send(frame);
}

void SendReceipt(int32_t index) {
    std::string frame{ID_NormalRet};
    WriteInt32(frame, index);
    notices->mSocket->Send(frame);
}
}
