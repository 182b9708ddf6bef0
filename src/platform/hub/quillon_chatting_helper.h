#pragma once
#include "engine/object/enum_type.h"
#include "engine/object/fn.h"
#include <optional>
#include <string>
#include <vector>

struct ChattingMessage {
    std::string UserId, NickName, Message;
    int64_t Timestamp = 0; // as the hub counts it
};

// The hub's chat rooms, by name; none is the public one.
namespace QuillonChattingHelper {
using RoomName = std::optional<std::string>;

struct RoomDelegates {
    Action<RoomName> enter, disconnected, reconnected;
    Action<RoomName, int> failedToEnter; // with the hub's status
    Action<RoomName, std::vector<ChattingMessage>> incomingMessage;
};
void EnterRoom(const RoomName& room, RoomDelegates delegates); // in place of those given before
void LeaveRoom(const RoomName& room, Action<RoomName> left);
void SendChattingMessage(const RoomName& room, const std::string& message);
void SetIncomingMessageInterval(const RoomName& room, int interval);
void RegisterNewMessageDelegate(const RoomName& room, Action<RoomName> newMessage);
void UnregisterNewMessageDelegate(const RoomName& room);

NAMED_ENUM(RoomCallback, onEnterRoom, onFailedToEnterRoom, onDisconnectedRoom, onReconnectedRoom, onIncomingMessage,
    onLeaveRoom, onNewMessage)
void Receive(RoomCallback callback, const std::string& msg); // what the hub says, as JSON
}
