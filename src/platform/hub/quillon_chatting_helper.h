#pragma once
#include "engine/object/fn.h"
#include <optional>
#include <string>
#include <vector>

struct ChattingMessage {
    std::string UserId, NickName, Message;
    int64_t Timestamp = 0; // in the hub's own unit
    std::string ToString() const;
};

// Chat rooms, identified by name; nullopt: the public room. Delegates may be null. This game's hub has no chat.
namespace QuillonChattingHelper {
inline constexpr char CALLBACK_METHOD[] = "QuillonChattingHelper"; // the hub's name for this helper

using RoomName = std::optional<std::string>;
using EnterRoomDelegate = Action<RoomName>;
using FailedToEnterRoomDelegate = Action<RoomName, int /*errorCode*/, std::string /*errorMessage*/>;
using IncomingMessageDelegate = Action<RoomName, std::vector<ChattingMessage> /*messageList*/>;
using DisconnectedRoomDelegate = Action<RoomName>;
using ReconnectedRoomDelegate = Action<RoomName>;
using LeaveRoomDelegate = Action<RoomName>;
using NewMessageDelegate = Action<RoomName>;

// Replaces the delegates that were set for this room before.
void EnterRoom(const RoomName& room, EnterRoomDelegate entered, FailedToEnterRoomDelegate failed,
    IncomingMessageDelegate incoming, DisconnectedRoomDelegate disconnected, ReconnectedRoomDelegate reconnected);
void LeaveRoom(const RoomName& room, LeaveRoomDelegate left);
void SendChattingMessage(const RoomName& room, const std::string& message);
void SetIncomingMessageInterval(const RoomName& room, int interval);
void RegisterNewMessageDelegate(const RoomName& room, NewMessageDelegate newMessage);
void UnregisterNewMessageDelegate(const RoomName& room);

// These callbacks receive JSON, and throw if a field is missing.
void onEnterRoom(const std::string& msg);
void onFailedToEnterRoom(const std::string& msg);
void onDisconnectedRoom(const std::string& msg);
void onReconnectedRoom(const std::string& msg);
void onIncomingMessage(const std::string& msg);
void onLeaveRoom(const std::string& msg);
void onNewMessage(const std::string& msg);
}
