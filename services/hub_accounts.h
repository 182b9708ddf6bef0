#pragma once
#include <cstdint>
#include <map>
#include <string>

// Who has logged in at the hub. Accounts are numbered in the order in which their devices first come, so the first
// device of a run is the player of the kept town.
class HubAccounts {
public:
    struct Login {
        int64_t user;
        std::string token; // takes the place of that user's token before
    };
    static constexpr int64_t ShardsPerUser =
        10000; // an avatar's id is its user's, with four digits of the shard behind
    static constexpr int64_t FirstUser = 100000000000001; // long enough for the client to take it as it is
    static constexpr int64_t FirstAvatar = FirstUser * ShardsPerUser + 1;

    Login LogIn(const std::string& device);
    // An account of the hub's needs its token. Builds that go without the hub have accounts of their own, and none.
    bool Admits(int64_t avatarId, const std::string& token) const;
    bool IsValid(const std::string& token) const;

private:
    std::map<std::string, int64_t> users_; // by device
    std::map<int64_t, std::string> tokens_;
    int logins_ = 0;
};
