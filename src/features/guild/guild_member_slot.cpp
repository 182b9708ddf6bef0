#include "features/guild/guild_member_slot.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/guild/guild_facts_view.h"
#include "protocol/guild.h"
#include "state/data_manager.h"
#include "state/session/peer_location.h"
#include "ui/states/screens/avatar_info.h"
#include <algorithm>

COMPONENT(GuildMemberSlot, Component, (), (OnClickInfo, OnClickSlot))

bool GuildMemberSlot::IsMine() const { return IsMe(member->MemberId); }

static bool IsInTown(int64_t avatarID) {
    auto isHis = [=](auto& entry) { return entry.second->AvatarID == avatarID; };
    return std::ranges::any_of(DataManager::Instance().PeerLocations, isHis);
}

void GuildMemberSlot::Show(Ref<Orvo::GuildMember> newMember) {
    member = newMember;
    myBackground->SetActive(IsMine());
    background->SetActive(!IsMine());
    portrait->SetHead(member->MemberId, member->MemberHead);
    portrait->SetLevel(member->LevelPoint);
    userName->text = member->Nickname;
    userGrade->text = StringUtil::GetUIString("Guild_MemberGrade_" + Name(member->MemberGrade));
    const DateTime now = ServerClock->Now(), seen = IsMine() || IsInTown(member->MemberId) ? now : member->LastLoginAt;
    lastLogin->text = seen != DateTime() ? StringUtil::GetPastTimeSpanString(now, seen) : "";
}

void GuildMemberSlot::OnClickInfo() {
    if (!IsMine()) Screens::ShowAvatarInfo(member->MemberId);
}

void GuildMemberSlot::OnClickSlot() {
    if (!IsMine()) object->GetInParents<GuildFactsView>()->ShowTooltip(Ptr(this));
}
