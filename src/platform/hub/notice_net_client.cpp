/*
 * Speaks a small binary protocol with a notice server over a socket. A successful connection makes
 * the session register; the answer supplies an id and a token, and the session then logs the
 * player in with a JSON notice. Incoming frames go from the socket to Receive, which acknowledges
 * a notice before it passes the text to the handler. The session's two counters run on after a
 * reconnection if the server gives back the same id.
 */
#include "platform/hub/notice_net_client.h"
#include "core/game/game_manager.h"
#include "foundation/json_util.h"
#include "foundation/net_socket.h"
#include "platform/console/log_channels.h"
#include "state/account_info.h"
#include "state/connection_info.h"
#include <array>
#include <stdexcept>

namespace {
// The value is the first byte of a frame, from 0 for Notice to 3 for Registered, so a new order
// here would change the protocol.
enum class FrameKind : uint8_t { Notice, Receipt, Register, Registered };

// The frame carries this hash in place of the name. Unsigned arithmetic wraps at 32 bits; "AB"
// gives 65 * 131 + 66 = 8581.
constexpr uint32_t IdOf(std::string_view type) {
    uint32_t id = 0;
    for (char c : type) id = id * 131 + uint8_t(c);
    return id;
}

// A hash cannot be turned back into a name, so Receive compares it with the hashes of these; a
// type not listed here ends in the error log.
constexpr std::array<const char*, 2> noticeTypes{"PlayerLoginAck", "PaymentCallbackNoti"}; // that the server may send

struct FrameWriter {
    std::string bytes;
    explicit FrameWriter(FrameKind kind) : bytes(1, char(kind)) {}
    // The lowest byte goes first, and the argument's type fixes how many bytes there are: a
    // uint16_t of 258 becomes 2, 1.
    template<class N> FrameWriter& Number(N n) {
        for (size_t i = 0; i < sizeof n; ++i) bytes += char(uint64_t(n) >> 8 * i);
        return *this;
    }
    // The length takes two bytes, which limits a text to 65535 bytes.
    FrameWriter& Text(const std::string& text) {
        Number(uint16_t(text.size()));
        bytes += text;
        return *this;
    }
};

struct FrameReader {
    std::string_view rest;
    // The size is checked before rest moves, so a frame that is too short throws and leaves rest
    // as it was.
    std::string_view Take(size_t count) {
        if (rest.size() < count) throw std::runtime_error("a notice that breaks off");
        auto taken = rest.substr(0, count);
        rest.remove_prefix(count);
        return taken;
    }
    // This reverses FrameWriter::Number: the bytes 2, 1 give 2 + (1 << 8) = 258.
    template<class N> N Number() {
        uint64_t n = 0;
        int shift = 0;
        for (char c : Take(sizeof(N))) n |= uint64_t(uint8_t(c)) << std::exchange(shift, shift + 8);
        return N(n);
    }
    std::string Text() { return std::string(Take(Number<uint16_t>())); }
};
}

// OnRegistered stores the id and token, so a later connection presents the ones received last.
void NoticeSession::Register() { send(FrameWriter(FrameKind::Register).Text(sessionId).Text(sessionToken).bytes); }

// A notice takes the next sendIndex and also reports recvIndex, so the server learns what has
// arrived.
void NoticeSession::Send(const std::string& type, const std::string& json) {
    send(FrameWriter(FrameKind::Notice).Number(recvIndex).Number(sendIndex++).Number(IdOf(type)).Text(json).bytes);
}

void NoticeSession::Receive(const std::string& frame) {
    FrameReader reader{frame};
    auto kind = FrameKind(reader.Number<uint8_t>());
    if (kind == FrameKind::Registered) {
        // The id is read in a statement of its own because C++ leaves the order of evaluating
        // arguments open; two reads in one call could swap id and token.
        auto id = reader.Text();
        OnRegistered(id, reader.Text());
    }
    if (kind != FrameKind::Notice) return;
    reader.Number<int32_t>(); // what the server has received
    int32_t index = reader.Number<int32_t>();
    auto id = reader.Number<uint32_t>();
    auto json = reader.Text();
    // The frame is fully parsed by now, so a broken one throws before the index moves or a receipt
    // goes out. Unknown types get a receipt too.
    recvIndex = index;
    send(FrameWriter(FrameKind::Receipt).Number(recvIndex).bytes);
    for (const char* type : noticeTypes)
        if (IdOf(type) == id) return Call(on, type, json);
    // The id is printed as a signed number, so 4294967295 appears as -1.
    LCon::LogError("通知服务器找不到对应消息 : " + std::to_string(int32_t(id)));
}

void NoticeSession::OnRegistered(std::string id, std::string token) {
    // The comparison must come before sessionId is overwritten. A new id restarts the numbering,
    // so the login below goes out with index 0 and reports -1 as received; with the same id both
    // counters run on.
    if (id != sessionId) {
        sendIndex = 0;
        recvIndex = -1;
    }
    sessionId = std::move(id);
    sessionToken = std::move(token);
    nlohmann::ordered_json login = {{"playerId", GameManager->Account->UserID()},
        {"token", std::to_string(GameManager->Connection->GlobalSessionKey)}};
    Send("PlayerLoginRst", login.dump());
}

namespace {
struct NoticeConnection final : Obj {
    Ref<ClientSocket> socket = New<ClientSocket>();
    Ref<NoticeSession> session = New<NoticeSession>();
    NoticeConnection();
};
PerGame<NoticeConnection> notices;

NoticeConnection::NoticeConnection() {
    session->send = [](std::string frame) { notices->socket->Send(frame); };
    // A login answer with a nonzero error closes the socket; a PaymentCallbackNoti leads to no
    // action here.
    session->on = [](std::string type, std::string json) {
        if (type == "PlayerLoginAck" && JsonUtil::GetNumber(JsonUtil::Read(json), "error") != 0)
            NoticeNetClient::Stop();
    };
    // An empty error means success. Registration has to come first, because the login is sent from
    // OnRegistered.
    socket->OnConnected = [](std::string error) {
        if (error.empty()) notices->session->Register();
    };
    socket->OnReceived = [](std::string frame) { notices->session->Receive(frame); };
}
}

namespace NoticeNetClient {
void Start() {} // TODO an address to connect to, once there is a notice server

void Stop() { Close(); }

void Close() { notices->socket->Close(); }
}
