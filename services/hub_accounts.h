#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

class Store;

// Who has logged in at the hub. Each device keeps its account. One that isn't known gets the next, or, when it is the first
// of a run, the first: so the kept town opens again after the device has lost its memory. The device of ./run --join never
// gets that town, however early it comes.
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

    explicit HubAccounts(Store& store) : store_(store) {}

    Login LogIn(const std::string& device);
    // Whom the hub has logged in needs his token. Builds without a hub make accounts of their own, without tokens.
    bool Admits(int64_t avatarId, const std::string& token) const;
    bool IsOvertaken(int64_t avatarId, const std::string& token) const; // by a later login
    bool IsValid(const std::string& token) const;

private:
    int64_t UserOf(const std::string& device) const;

    Store& store_;                                       // has the device of each user
    std::map<int64_t, std::vector<std::string>> tokens_; // of each user; only the last holds
    int logins_ = 0;
    bool hasFirstCome_ = false; // somebody else than the second player
};
