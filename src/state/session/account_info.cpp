/*
 * Stores the account's ID together with its parts, which SetUserID derives and Set copies as they
 * are.
 */
#include "state/session/account_info.h"
#include "engine/object/parse.h"
#include "platform/hub/quillon_hub_main.h"
#include <algorithm>
#include <cstdlib>

static constexpr int64_t ShardDigits = 10'000, SmallestStored = 100'000'000'000'000;

int64_t AccountInfo::UserID() const {
    bool hasRoomForShard = userID <= INT64_MAX / ShardDigits;
    return hasRoomForShard ? userID * ShardDigits : userID;
}

void AccountInfo::SetUserID(int64_t value) {
    // The lower bound matters because the absolute value of INT64_MIN doesn't fit into 64 bits.
    userID = std::abs(std::max(value, -INT64_MAX));
    // Short IDs are raised to 15 digits: 12345678 becomes 100000012345678, which splits into
    // 10000001234 and shard 5678.
    if (userID < SmallestStored) userID += SmallestStored;
    noShardUserID = userID / ShardDigits;
    shardID = int32_t(userID % ShardDigits);
}

std::string AccountInfo::DeviceCountryCode() const { return LowerCase(deviceCountryCode); }

std::string AccountInfo::MccCountryCode() const { return LowerCase(mccCountryCode); }

std::string AccountInfo::IpCountryCode() const { return LowerCase(ipCountryCode); }

std::string AccountInfo::DeviceLanguage() const {
    std::string tag = QuillonHubMain::GetLanguage();
    // Both "en-US" and "en_US" give "en"; a tag without a separator is kept whole.
    return LowerCase(tag.substr(0, tag.find_first_of("-_")));
}

void AccountInfo::Set(const AccountInfo& info) {
    userID = info.userID;
    noShardUserID = info.noShardUserID;
    shardID = info.shardID;
    Nickname = info.Nickname;
    Level = info.Level;
    ExternalID = info.ExternalID;
    LastAccessTime = info.LastAccessTime;
}

void AccountInfo::Reset() {
    // Cleared directly, because SetUserID(0) would store SmallestStored instead.
    userID = noShardUserID = shardID = 0;
    ExternalID.clear();
    Nickname.clear();
    Level = 0;
}
