/*
 * Stores a player's profile from the server and copies its newer name, level and head into the
 * other places that keep their own. A null profile skips the storing and only refreshes the
 * screens. The refresh comes last, so that the screens fetch data that is already up to date.
 */
#include "jobs/social/social_info_jobs.h"
#include "core/game/server_clock.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/profile/profile_screen.h"
#include "features/profile/report_widget.h"
#include "protocol/avatar.h"
#include "protocol/friend.h"
#include "state/data_manager.h"
#include "state/guild/guild_data.h"
#include "state/social/friend_lists.h"
#include "state/social/social_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"

namespace Jobs {
Routine ApplyAvatarSocialInfo(int64_t avatarID, Ref<Orvo::AvatarPreview> avatarSocialInfo) {
    if (!avatarSocialInfo) {
        RefreshSocialInfo(avatarID);
        co_return;
    }
    auto& data = DataManager::Instance();
    // A new object replaces any earlier profile, so whoever still holds the old Ref keeps seeing
    // the old values.
    auto profile = data.SocialInfos[avatarID] = New<SocialData>();
    profile->AvatarId = avatarID;
    profile->AvatarInfo = avatarSocialInfo;
    int minutes = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::SocialInfoCacheMinute);
    // Counted from the moment of arrival on the server's clock: with a constant of 5, a profile
    // stored at 12:00 expires at 12:05.
    profile->CacheExpireAt = ServerClock->Now() + Minutes(minutes);

    if (auto entry = data.Friend->FindFriend(avatarID)) {
        entry->Relation = avatarSocialInfo->Relation;
        entry->LevelPoint = avatarSocialInfo->LevelPoint;
        entry->Nickname = avatarSocialInfo->Nickname;
        entry->Head = avatarSocialInfo->Head;
    }
    GuildData::Mine()->UpdateMember(
        avatarID, avatarSocialInfo->Nickname, avatarSocialInfo->LevelPoint, avatarSocialInfo->Head);
    // The resident is the owner of the visited town, so this applies only if the profile is that
    // owner's.
    if (!data.IsInMyTown() && data.Resident && data.Resident->ID == avatarID) {
        data.Resident->Renew(*avatarSocialInfo);
        auto relation = avatarSocialInfo->Relation;
        // std::exchange stores the new relation and returns the former one, so the HUD is redrawn
        // only if the relation differs.
        if (std::exchange(data.Town->AvatarRelation, relation) != relation) MainHUDWidget::SetDirtyView();
    }
    RefreshSocialInfo(avatarID);
    co_return;
}

void RefreshSocialInfo(int64_t avatarID) {
    if (auto screen = ProfileScreen::Of(avatarID)) screen->FetchData(avatarID);
    WidgetManager::Instance().TryWith<ReportWidget>([=](auto report) { report->FetchData(avatarID); });
}
}
