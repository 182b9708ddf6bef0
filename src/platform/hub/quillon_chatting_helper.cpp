#include "platform/hub/quillon_chatting_helper.h"
#include "engine/app/log.h"
#include "engine/object/per_game.h"
#include "platform/hub/quillon_hub_plugin.h"
#include "state/game_config.h"
#include <map>
#include <nlohmann/json.hpp>

namespace {
template<class... A> using RoomTable = std::map<std::string, Action<A...>>; // by the room's key

struct Rooms final : Obj {
    using Name = QuillonChattingHelper::RoomName;
    RoomTable<Name> enter, disconnected, reconnected, left, newMessage;
    RoomTable<Name, int> failedToEnter;
    RoomTable<Name, std::vector<ChattingMessage>> incomingMessage;
};
PerGame<Rooms> rooms;

std::string RoomKey(const QuillonChattingHelper::RoomName& room) {
    return room.value_or(GameConfig::Build->QuillonPublicRoomKey);
}

template<class... A>
void Tell(const char* callback, const RoomTable<QuillonChattingHelper::RoomName, A...>& table, const std::string& key,
    std::type_identity_t<A>... a) {
    auto entry = table.find(key);
    if (entry == table.end())
        return Log::Info(std::string("In QuillonChattingHelper, ") + callback +
                         " roomName is not conatin in HashMap roomName:" + key);
    auto delegate = entry->second; // it may leave the room
    bool isPublic = key == GameConfig::Build->QuillonPublicRoomKey;
    Call(delegate, isPublic ? std::nullopt : QuillonChattingHelper::RoomName(key), a...);
}

std::vector<ChattingMessage> ReadMessages(const nlohmann::json& list) {
    std::vector<ChattingMessage> messages;
    for (auto& m : list) messages.push_back({m.at("user_id"), m.at("nickname"), m.at("msg"), m.at("msg_time")});
    return messages;
}
}

namespace QuillonChattingHelper {
void EnterRoom(const RoomName& room, RoomDelegates delegates) {
    QuillonHubPlugin::EnterRoom(room.value_or(""));
    auto key = RoomKey(room);
    rooms->enter[key] = delegates.enter;
    rooms->failedToEnter[key] = delegates.failedToEnter;
    rooms->incomingMessage[key] = delegates.incomingMessage;
    rooms->disconnected[key] = delegates.disconnected;
    rooms->reconnected[key] = delegates.reconnected;
}

void LeaveRoom(const RoomName& room, Action<RoomName> left) {
    QuillonHubPlugin::LeaveRoom(room.value_or(""));
    auto key = RoomKey(room);
    rooms->enter.erase(key);
    rooms->incomingMessage.erase(key);
    rooms->disconnected.erase(key);
    rooms->reconnected.erase(key);
    if (left) rooms->left[key] = left;
}

void SendChattingMessage(const RoomName& room, const std::string& message) {
    QuillonHubPlugin::SendChatMessage(room.value_or(""), message);
}

void SetIncomingMessageInterval(const RoomName& room, int interval) {
    QuillonHubPlugin::SetIncomingMessageInterval(room.value_or(""), interval);
}

void RegisterNewMessageDelegate(const RoomName& room, Action<RoomName> newMessage) {
    QuillonHubPlugin::RegisterNewMessageHandler(room.value_or(""));
    rooms->newMessage[RoomKey(room)] = newMessage;
}

void UnregisterNewMessageDelegate(const RoomName& room) {
    QuillonHubPlugin::UnregisterNewMessageHandler(room.value_or(""));
    rooms->newMessage.erase(RoomKey(room));
}

void Receive(RoomCallback callback, const std::string& msg) {
    auto message = nlohmann::json::parse(msg);
    std::string key = message.at("room_name"), name = Name(callback);
    switch (callback) {
    case RoomCallback::onEnterRoom: return Tell(name.c_str(), rooms->enter, key);
    case RoomCallback::onFailedToEnterRoom:
        return Tell<int>(name.c_str(), rooms->failedToEnter, key, message.at("statusCode"));
    case RoomCallback::onDisconnectedRoom: return Tell(name.c_str(), rooms->disconnected, key);
    case RoomCallback::onReconnectedRoom: return Tell(name.c_str(), rooms->reconnected, key);
    case RoomCallback::onIncomingMessage:
        return Tell<std::vector<ChattingMessage>>(
            name.c_str(), rooms->incomingMessage, key, ReadMessages(message.at("message_list")));
    case RoomCallback::onLeaveRoom: return Tell(name.c_str(), rooms->left, key);
    case RoomCallback::onNewMessage: return Tell(name.c_str(), rooms->newMessage, key);
    }
}
}
