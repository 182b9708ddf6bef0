#pragma once
#include "engine/object/obj.h"
#include <cstdint>
#include <string>

// The player's account, as reported by the login hub and the entry service.
struct AccountInfo final : Obj {
    bool NewShardID = false; // the entry service has moved the account to another shard, and the hub doesn't know yet
    std::string Nickname;
    int32_t Level = 0;
    std::string ExternalID; // the ID of a linked account
    int64_t LastAccessTime = 0;
    int32_t LoginCount = 0;

    int64_t UserID() const; // also the avatar's ID; its last four digits are the shard
    int64_t AvatarID() const { return UserID(); }
    int64_t NoShardUserID() const { return noShardUserID; }
    int32_t ShardID() const { return shardID; }
    void SetUserID(int64_t value);

    // The country codes are in lower case.
    std::string DeviceCountryCode() const;
    std::string MccCountryCode() const;
    std::string IpCountryCode() const;
    void SetDeviceCountryCode(std::string code) { deviceCountryCode = std::move(code); }
    void SetMccCountryCode(std::string code) { mccCountryCode = std::move(code); }
    void SetIpCountryCode(std::string code) { ipCountryCode = std::move(code); }
    std::string DeviceLanguage() const; // as reported by the login hub, without the region

    void Set(const AccountInfo& info);
    void Reset(); // called before the player returns to the front-end scene

private:
    int64_t userID = 0, noShardUserID = 0;
    int32_t shardID = 0;
    std::string deviceCountryCode, mccCountryCode, ipCountryCode;
};
