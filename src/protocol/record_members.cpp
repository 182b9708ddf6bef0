// The functions that the schema declares in its records.
#include "protocol/avatar.h"
#include "protocol/boat.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/guild.h"
#include "protocol/guild_puzzle.h"
#include "protocol/lookup.h"
#include "protocol/road_shop.h"
#include "protocol/shop.h"
#include "protocol/town.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>

namespace Orvo {
Ref<AvatarBaseInfo> AvatarBaseInfo::Invalid() { return New<AvatarBaseInfo>(); }

bool AvatarBaseInfo::IsValid() const { return AvatarID != 0; }

bool AvatarBaseInfo::IsInvalid() const { return AvatarID == 0; }

int32_t& AvatarHead::HeadId() { return HeadImageId; }

std::string AvatarHead::ToString() const {
    return std::to_string(HeadImageFrameId) + ':' + std::to_string(HeadImageId) + ':' + RemoteUrl;
}

DateTime& GuildMember::LoginAt() { return LastLoginAt; }

// These two functions throw for a grade other than 1 to 3.
int32_t& FishBookItem::SizeOf(int grade) {
    return *std::array{&SizeGrade1, &SizeGrade2, &SizeGrade3}.at(size_t(grade - 1));
}

bool& FishBookItem::IsRewarded(int grade) {
    return *std::array{&RewardGrade1, &RewardGrade2, &RewardGrade3}.at(size_t(grade - 1));
}

// The ID of the player who helped, bought or joined; 0: nobody.
static int64_t IdOf(const Ref<AvatarBaseInfo>& avatar) { return avatar ? avatar->AvatarID : 0; }

int64_t Tree::HelperId() const { return IdOf(Helper); }

int64_t FishTank::HelperId() const { return IdOf(HelperInfo); }

int64_t RaftBox::HelperId() const { return IdOf(HelperInfo); }

int64_t FacilityAttractionChangeHelperPlay::HelperId() const { return IdOf(HelperInfo); }

int64_t ShopItem::BuyerId() const { return IdOf(BuyerInfo); }

int64_t RoadShopItem::BuyerId() const { return IdOf(BuyerInfo); }

int64_t RoadShopItem::TraderId() const { return IdOf(TraderInfo); }

int64_t PondFishingPlayer::PlayerId() const { return IdOf(PlayerInfo); }

int32_t PondFishingPlayer::GetTotalWeight() const {
    return FishSizeList ? std::accumulate(FishSizeList.begin(), FishSizeList.end(), 0) : 0; // an empty list isn't sent
}

int64_t GuildChangeMemberAdd::MemberId() const { return IdOf(MemberInfo); }

int64_t GuildPuzzleChangeMemberAdd::MemberId() const { return IdOf(MemberInfo); }

bool FacilityAttraction::Contains(int64_t avatarId) const {
    return HelperInfoList &&
           std::ranges::any_of(HelperInfoList, [=](auto& helper) { return helper->AvatarID == avatarId; });
}
}

// The rewards for the first, second and third full line of a raft.
namespace Orvo::Blueprint {
// Calculates in single precision, because the servers do so and check the coins exactly. With this rounding, 1000 coins
// at 1000 per mille become 1001.
static int32_t ShareOf(const List<Ref<RaftColumn>>& columns, int32_t permille) {
    float value = 0;
    for (auto& column : OrEmpty(columns))
        if (auto goods = Row<Stuff>(column->ItemRef)) value += float(goods->RaftCoin * column->ItemCount);
    const float share = value * float(permille);
    return int32_t(std::ceil(share * 0.001f));
}

int32_t RaftOrder::CoinsOfLine(int number, const List<Ref<RaftColumn>>& columns) const {
    return ShareOf(columns, number == 1 ? Line1CoinPml : number == 2 ? Line2CoinPml : 0); // line 3 gives a ticket
}

int32_t RaftOrder::PointsOfLine(int number, const List<Ref<RaftColumn>>& columns) const {
    return ShareOf(columns, std::array{Line1RaftPointPml, Line2RaftPointPml, Line3RaftPointPml}.at(size_t(number - 1)));
}
}

// The maps' grids, with a byte or a bit for each cell. Outside a grid, Get returns 0 or false, and Set does nothing.
namespace CData {
template<class Grid> static bool Contains(const Grid& grid, int x, int y) {
    return x >= 0 && y >= 0 && x < grid.Width && y < grid.Height;
}

template<class T> static List<T> Zeros(int count) {
    auto list = New<List<T>>();
    list.reserve(size_t(count));
    while (count-- > 0) list.push_back(0);
    return list;
}

void GridByteData::Initialize(int width, int height) {
    Width = width;
    Height = height;
    Data = Zeros<int8_t>(width * height);
}

void GridByteData::Set(int x, int y, uint8_t value) {
    if (Contains(*this, x, y)) Data[size_t(x + y * Width)] = int8_t(value);
}

uint8_t GridByteData::Get(int x, int y) const {
    return Contains(*this, x, y) ? uint8_t(Data[size_t(x + y * Width)]) : 0;
}

void GridByteData::Clear() { std::ranges::fill(Data, int8_t(0)); }

void GridBitData::Initialize(int width, int height) {
    Width = width;
    Height = height;
    DataWidth = (width + 31) / 32;
    Data = Zeros<int32_t>(DataWidth * height);
}

void GridBitData::Set(int x, int y, bool value) {
    if (!Contains(*this, x, y)) return;
    int32_t& word = Data[size_t(y * DataWidth + x / 32)];
    uint32_t bit = 1u << (x & 31);
    word = int32_t(value ? uint32_t(word) | bit : uint32_t(word) & ~bit);
}

bool GridBitData::Get(int x, int y) const {
    return Contains(*this, x, y) && (uint32_t(Data[size_t(y * DataWidth + x / 32)]) >> (x & 31) & 1);
}

void GridBitData::Clear() { std::ranges::fill(Data, 0); }
}
