/*
 * Sends chat requests to the hub and passes its answers to the delegates of the room concerned.
 * Each kind of event has a table with one delegate per room, filled by EnterRoom, LeaveRoom and
 * RegisterNewMessageDelegate. The hub's callbacks arrive as JSON, and Tell uses their room_name to
 * find the delegate.
 */
#include "platform/hub/quillon_chatting_helper.h"
#include "core/config/game_config.h"
#include "engine/app/log.h"
#include "engine/object/per_game.h"
#include "foundation/text/format.h"
#include "foundation/text/json_util.h"
#include "platform/hub/quillon_hub_plugin.h"
#include <map>

std::string ChattingMessage::ToString() const {
    return Format("userId:{0} nickName:{1} message:{2} timestamp:{3}\r\n", UserId, NickName, Message, Timestamp);
}

namespace QuillonChattingHelper {
namespace {
template<class Delegate> using RoomTable = std::map<std::string, Delegate>; // keyed by the hub's name for the room

struct Rooms final : Obj {
    // Creating the tables also registers this helper with the hub, under the name that the hub
    // uses for it.
    Rooms() { QuillonHubPlugin::RegisterChattingCallback(CALLBACK_METHOD); }
    RoomTable<Action<RoomName>> entered, disconnected, reconnected, left, newMessage;
    RoomTable<FailedToEnterRoomDelegate> failed;
    RoomTable<IncomingMessageDelegate> incoming;
};
PerGame<Rooms> rooms;

// The public room needs a real key for the tables, which comes from the build's configuration.
std::string RoomKey(const RoomName& room) { return room.value_or(GameConfig::Build->QuillonPublicRoomKey); }

template<class Delegate, class... A>
void Tell(const char* callback, const RoomTable<Delegate>& table, const std::string& msg, A... more) {
    // The name must be present, or this throws. A room without an entry is only logged.
    std::string key = JsonUtil::ReadObject(msg).at("room_name");
    if (!table.contains(key))
        return Log::Info(
            Format("In QuillonChattingHelper, {0} roomName is not conatin in HashMap roomName:{1}", callback, key));
    // Translates the public room's key back to nullopt, so the delegate sees the room in the form
    // that callers use.
    Call(table.at(key), key == RoomKey({}) ? RoomName() : key, more...);
}
}

void EnterRoom(const RoomName& room, EnterRoomDelegate entered, FailedToEnterRoomDelegate failed,
    IncomingMessageDelegate incoming, DisconnectedRoomDelegate disconnected, ReconnectedRoomDelegate reconnected) {
    QuillonHubPlugin::EnterRoom(room);
    auto key = RoomKey(room);
    rooms->entered[key] = entered;
    rooms->failed[key] = failed;
    rooms->incoming[key] = incoming;
    rooms->disconnected[key] = disconnected;
    rooms->reconnected[key] = reconnected;
}

void LeaveRoom(const RoomName& room, LeaveRoomDelegate left) {
    QuillonHubPlugin::LeaveRoom(room);
    auto key = RoomKey(room);
    // Later events of these four kinds for the room find no entry and are only logged. The
    // delegate for new messages stays, because it has its own pair of functions.
    rooms->entered.erase(key);
    rooms->incoming.erase(key);
    rooms->disconnected.erase(key);
    rooms->reconnected.erase(key);
    // Kept in the table, because the hub's answer comes through onLeaveRoom.
    if (left) rooms->left[key] = left;
}

void SendChattingMessage(const RoomName& room, const std::string& message) {
    QuillonHubPlugin::SendChatMessage(room, message);
}

void SetIncomingMessageInterval(const RoomName& room, int interval) {
    QuillonHubPlugin::SetIncomingMessageInterval(room, interval);
}

void RegisterNewMessageDelegate(const RoomName& room, NewMessageDelegate newMessage) {
    QuillonHubPlugin::RegisterNewMessageHandler(room);
    rooms->newMessage[RoomKey(room)] = newMessage;
}

void UnregisterNewMessageDelegate(const RoomName& room) {
    QuillonHubPlugin::UnregisterNewMessageHandler(room);
    rooms->newMessage.erase(RoomKey(room));
}

void onEnterRoom(const std::string& msg) {
    Log::Info("onEnterRoom msg:" + msg);
    Tell(__func__, rooms->entered, msg);
}

void onFailedToEnterRoom(const std::string& msg) {
    Log::Info("onFailedToEnterRoom msg:" + msg);
    // The delegate's error message is always empty, as only the status code is read from the
    // response.
    Tell(__func__, rooms->failed, msg, JsonUtil::ReadObject(msg).at("statusCode").get<int>(), "");
}

void onIncomingMessage(const std::string& msg) {
    auto fields = JsonUtil::ReadObject(msg);
    std::vector<ChattingMessage> messages;
    // All four fields are required. One incomplete line throws, and then none of the messages are
    // delivered.
    for (auto& line : fields.at("message_list"))
        messages.push_back({line.at("user_id"), line.at("nickname"), line.at("msg"), line.at("msg_time")});
    Tell(__func__, rooms->incoming, msg, messages);
}

void onDisconnectedRoom(const std::string& msg) { Tell(__func__, rooms->disconnected, msg); }

void onReconnectedRoom(const std::string& msg) { Tell(__func__, rooms->reconnected, msg); }

void onLeaveRoom(const std::string& msg) { Tell(__func__, rooms->left, msg); }

void onNewMessage(const std::string& msg) { Tell(__func__, rooms->newMessage, msg); }
}
