/*
 * Draws one row of a guild's member list and handles taps on it. Show must run before any tap,
 * since the click handlers read `member`. The player's own row has a different background and
 * ignores taps.
 */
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

bool GuildMemberSlot::IsLocalPlayer() const { return IsMe(member->MemberId); }

static bool IsInTown(int64_t avatarID) {
    auto isHis = [=](auto& entry) { return entry.second->AvatarID == avatarID; };
    // Compares the avatar ID in each entry's value, not the map's key.
    return std::ranges::any_of(DataManager::Instance().PeerLocations, isHis);
}

void GuildMemberSlot::Show(Ref<Orvo::GuildMember> newMember) {
    member = newMember;
    myBackground->SetActive(IsLocalPlayer());
    background->SetActive(!IsLocalPlayer());
    portrait->SetHead(member->MemberId, member->MemberHead);
    portrait->SetLevel(member->LevelPoint);
    userName->text = member->Nickname;
    userGrade->text = StringUtil::GetUIString("Guild_MemberGrade_" + Name(member->MemberGrade));
    // The player and anyone in PeerLocations count as seen right now, whatever their last login
    // says.
    const DateTime now = ServerClock->Now(),
                   seen = IsLocalPlayer() || IsInTown(member->MemberId) ? now : member->LastLoginAt;
    // A default DateTime means that no login is known, so the text is cleared rather than showing
    // a huge time span.
    lastLogin->text = seen != DateTime() ? StringUtil::GetPastTimeSpanString(now, seen) : "";
}

void GuildMemberSlot::OnClickInfo() {
    if (!IsLocalPlayer()) Screens::ShowAvatarInfo(member->MemberId);
}

void GuildMemberSlot::OnClickSlot() {
    // The slot must sit below a GuildFactsView, which owns the tooltip.
    if (!IsLocalPlayer()) object->GetInParents<GuildFactsView>()->ShowTooltip(Ptr(this));
}
