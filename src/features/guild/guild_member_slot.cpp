#include "features/guild/guild_member_slot.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/guild/guild_facts_view.h"
#include "protocol/guild.h"
#include "state/data_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(GuildMemberSlot, Component, (), (OnClickInfo, OnClickSlot))

bool GuildMemberSlot::IsMine() const { return member->MemberId == DataManager::Instance().MyAvatarID; }

void GuildMemberSlot::Show(Ref<Orvo::GuildMember> newMember) {
    member = newMember;
    myBackground->SetActive(IsMine());
    background->SetActive(!IsMine());
    portrait->SetHead(member->MemberId, member->MemberHead);
    portrait->SetLevel(member->LevelPoint);
    userName->text = member->Nickname;
    userGrade->text = StringUtil::GetUIString("Guild_MemberGrade_" + Name(member->MemberGrade));
    bool isKnown = member->LastLoginAt != DateTime();
    lastLogin->text = isKnown ? StringUtil::GetPastTimeSpanString(ServerClock->Now(), member->LastLoginAt) : "";
}

void GuildMemberSlot::OnClickInfo() {
    if (!IsMine()) UIManager::Instance().ShowAvatarInfo(member->MemberId);
}

void GuildMemberSlot::OnClickSlot() {
    if (!IsMine()) object->GetInParents<GuildFactsView>()->ShowTooltip(Ptr(this));
}
