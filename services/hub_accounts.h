#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

class Store;

// The accounts of the hub. Each device keeps its account. An unknown device gets a new one, unless it is the first to
// log in during this run: then it gets the first account. So the saved town opens even if the device has lost its data.
// Players who join with `./run --join` don't count as the first, however early they log in.
class HubAccounts {
public:
    struct Login {
        int64_t user;
        std::string token; // replaces the user's previous one
    };
    // An avatar's ID is the user's ID, followed by four digits for the shard.
    static constexpr int64_t ShardsPerUser = 10000;
    static constexpr int64_t FirstUser = 100000000000001; // large, because the client changes small user IDs
    static constexpr int64_t FirstAvatar = FirstUser * ShardsPerUser + 1;

    explicit HubAccounts(Store& store) : store_(store) {}

    Login LogIn(const std::string& device, bool joins = false);
    // Returns true if this is the latest token of the avatar's user, or if the hub has given them none. Builds without
    // a hub create their own accounts, which have no tokens.
    bool IsTokenAccepted(int64_t avatarId, const std::string& token) const;
    bool IsTokenReplaced(int64_t avatarId, const std::string& token) const; // a later login has replaced the token
    bool IsValid(const std::string& token) const;

private:
    int64_t UserOf(const std::string& device, bool joins) const;

    Store& store_;                                       // stores the device of each user
    std::map<int64_t, std::vector<std::string>> tokens_; // each user's tokens; only the last one is valid
    int logins_ = 0;
    bool hasFirstLogin_ = false; // true once a player has logged in during this run, other than with ./run --join
};
