// Shows news in a line at the top of the screen, where more important news hides the rest. ShowNoticeWidget shows the
// notice from the servers.
#pragma once
#include "engine/object/obj.h"
#include "protocol/names.h"

enum class ChatType : int32_t;

namespace Screens {
void LineNotiMegaPhone(
    int64_t userID, std::string nickName, std::string message, Ref<Orvo::AvatarHead> head, ChatType chatType);
void LineNotiPosy(std::string sender, std::string receiver, int32_t ticketRef, int32_t count);
void LineNotiGacha(std::string nickname, Blueprint::GachaItemType type, int32_t itemRef, int16_t grade);
void ShowNoticeWidget(); // shows nothing unless the servers' notice has text for the player's language and channel
}
