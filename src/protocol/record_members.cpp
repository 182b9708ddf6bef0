// What records offer beside their fields, as declared in the schema.
#include "protocol/avatar.h"
#include "protocol/boat.h"
#include "protocol/facility.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/guild.h"
#include "protocol/guild_puzzle.h"
#include "protocol/road_shop.h"
#include "protocol/shop.h"
#include <algorithm>

namespace Orvo {
Ref<AvatarBaseInfo> AvatarBaseInfo::Invalid() { return New<AvatarBaseInfo>(); }

bool AvatarBaseInfo::IsValid() const { return AvatarID != 0; }

bool AvatarBaseInfo::IsInvalid() const { return AvatarID == 0; }

int32_t& AvatarHead::HeadId() { return HeadImageId; }

std::string AvatarHead::ToString() const {
    return std::to_string(HeadImageFrameId) + ':' + std::to_string(HeadImageId) + ':' + RemoteUrl;
}

DateTime& GuildMember::LoginAt() { return LastLoginAt; }

// Who helped, bought or joined; 0 is nobody.
static int64_t IdOf(const Ref<AvatarBaseInfo>& avatar) { return avatar ? avatar->AvatarID : 0; }

int64_t Tree::HelperId() const { return IdOf(Helper); }

int64_t FishTank::HelperId() const { return IdOf(HelperInfo); }

int64_t RaftBox::HelperId() const { return IdOf(HelperInfo); }

int64_t FacilityAttractionChangeHelperPlay::HelperId() const { return IdOf(HelperInfo); }

int64_t ShopItem::BuyerId() const { return IdOf(BuyerInfo); }

int64_t RoadShopItem::BuyerId() const { return IdOf(BuyerInfo); }

int64_t RoadShopItem::TraderId() const { return IdOf(TraderInfo); }

int64_t PondFishingPlayer::PlayerId() const { return IdOf(PlayerInfo); }

int64_t GuildChangeMemberAdd::MemberId() const { return IdOf(MemberInfo); }

int64_t GuildPuzzleChangeMemberAdd::MemberId() const { return IdOf(MemberInfo); }

bool FacilityAttraction::Contains(int64_t avatarId) const {
    return HelperInfoList &&
           std::ranges::any_of(HelperInfoList, [=](auto& helper) { return helper->AvatarID == avatarId; });
}
}
