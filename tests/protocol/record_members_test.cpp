#include "game_test.h"
#include "protocol/avatar.h"
#include "protocol/boat.h"
#include "protocol/facility.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/guild.h"
#include "protocol/guild_puzzle.h"
#include "protocol/road_shop.h"
#include "protocol/shop.h"

namespace {
class RecordMembersTest : public GameTest {};

Ref<Orvo::AvatarBaseInfo> Avatar(int64_t id) {
    auto avatar = New<Orvo::AvatarBaseInfo>();
    avatar->AvatarID = id;
    return avatar;
}

template<class R> void ExpectNamesItsAvatar(Ref<Orvo::AvatarBaseInfo> R::* avatar, int64_t (R::*id)() const) {
    auto record = New<R>();
    SCOPED_TRACE(record->type().name);
    EXPECT_EQ(((*record).*id)(), 0) << "nobody";
    (*record).*avatar = Avatar(42);
    EXPECT_EQ(((*record).*id)(), 42);
}
}

TEST_F(RecordMembersTest, RecordsReturnTheIdsOfTheAvatarsThatTheyContain) {
    using namespace Orvo;
    ExpectNamesItsAvatar(&Tree::Helper, &Tree::HelperId);
    ExpectNamesItsAvatar(&FishTank::HelperInfo, &FishTank::HelperId);
    ExpectNamesItsAvatar(&RaftBox::HelperInfo, &RaftBox::HelperId);
    ExpectNamesItsAvatar(
        &FacilityAttractionChangeHelperPlay::HelperInfo, &FacilityAttractionChangeHelperPlay::HelperId);
    ExpectNamesItsAvatar(&ShopItem::BuyerInfo, &ShopItem::BuyerId);
    ExpectNamesItsAvatar(&RoadShopItem::BuyerInfo, &RoadShopItem::BuyerId);
    ExpectNamesItsAvatar(&RoadShopItem::TraderInfo, &RoadShopItem::TraderId);
    ExpectNamesItsAvatar(&PondFishingPlayer::PlayerInfo, &PondFishingPlayer::PlayerId);
    ExpectNamesItsAvatar(&GuildChangeMemberAdd::MemberInfo, &GuildChangeMemberAdd::MemberId);
    ExpectNamesItsAvatar(&GuildPuzzleChangeMemberAdd::MemberInfo, &GuildPuzzleChangeMemberAdd::MemberId);
}

TEST_F(RecordMembersTest, TheWeightOfACatchIsTheSumOfItsFish) {
    auto player = New<Orvo::PondFishingPlayer>();
    EXPECT_EQ(player->GetTotalWeight(), 0) << "before the first fish";
    player->FishSizeList = {3, 5, 7};
    EXPECT_EQ(player->GetTotalWeight(), 15);
}

TEST_F(RecordMembersTest, TheInvalidAvatarIsSentWithTheIdZero) {
    auto nobody = Orvo::AvatarBaseInfo::Invalid();
    EXPECT_TRUE(nobody->IsInvalid());
    EXPECT_FALSE(nobody->IsValid());
    EXPECT_EQ(Encode(*nobody), std::string("\x16\x00\x00", 3));
    nobody->AvatarID = 5;
    EXPECT_TRUE(nobody->IsValid());
    EXPECT_TRUE(Orvo::AvatarBaseInfo::Invalid()->IsInvalid()) << "a new one each time";
}

TEST_F(RecordMembersTest, AnAttractionKnowsItsHelpers) {
    auto attraction = New<Orvo::FacilityAttraction>();
    EXPECT_FALSE(attraction->Contains(0));
    attraction->HelperInfoList = {Avatar(5), Avatar(7)};
    EXPECT_TRUE(attraction->Contains(7));
    EXPECT_FALSE(attraction->Contains(6));
}

TEST_F(RecordMembersTest, AlternativeNamesReferToTheSameField) {
    auto member = New<Orvo::GuildMember>();
    std::string_view nothing("\0", 1);
    ASSERT_TRUE(Decode(nothing, *member)); // marks every field as not received
    member->LoginAt() = DateTime{1};
    EXPECT_EQ(member->LastLoginAt, DateTime{1});
    EXPECT_EQ(Encode(*member), std::string("\x06\xa0\x9c\x01\x02\x00", 6)); // field number 10000

    auto head = New<Orvo::AvatarHead>();
    EXPECT_EQ(head->ToString(), "0:0:");
    head->HeadId() = -1;
    head->RemoteUrl = "https://pictures/9";
    EXPECT_EQ(head->HeadImageId, -1);
    EXPECT_EQ(head->ToString(), "0:-1:https://pictures/9");
}
