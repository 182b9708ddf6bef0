// Lines across the top of the screen, of which the more important hide the others, and the servers' notice.
#pragma once
#include "engine/object/obj.h"
#include "protocol/names.h"

enum class ChatType : int32_t;

namespace Screens {
void LineNotiMegaPhone(
    int64_t userID, std::string nickName, std::string message, Ref<Orvo::AvatarHead> head, ChatType chatType);
void LineNotiPosy(std::string sender, std::string receiver, int32_t ticketRef, int32_t count);
void LineNotiGacha(std::string nickname, Blueprint::GachaItemType type, int32_t itemRef, int16_t grade);
void ShowNoticeWidget(); // when the servers' notice has texts for this player
}
