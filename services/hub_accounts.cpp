/*
 * Ties each device to a user through records in the store, and hands out login tokens that are
 * kept only in memory. LogIn finds the user with UserOf, stores the device if its record differs,
 * and appends a token. The checks compare a token with the last one in that user's list.
 */
#include "services/hub_accounts.h"
#include "services/store.h"
#include <algorithm>

static constexpr char DeviceRecord[] = "Device"; // each user's device is stored under this name and the user's ID

int64_t HubAccounts::UserOf(const std::string& device, bool joins) const {
    // Starts past FirstUser, so a device that joins doesn't get the first account even if the
    // store is empty.
    int64_t next = FirstUser + 1;
    for (auto& [key, kept] : store_.Records()) {
        if (key.first != DeviceRecord) continue;
        if (kept == device) return key.second;
        next = std::max(next, key.second + 1);
    }
    return hasFirstLogin_ || joins ? next : FirstUser;
}

HubAccounts::Login HubAccounts::LogIn(const std::string& device, bool joins) {
    const int64_t user = UserOf(device, joins);
    if (auto kept = store_.Records().find({DeviceRecord, user});
        kept == store_.Records().end() || kept->second != device)
        store_.Apply({{{DeviceRecord, user}, device}});
    // Set after UserOf has run, which gives an unknown device the first account only while this is
    // false.
    hasFirstLogin_ = hasFirstLogin_ || !joins;
    tokens_[user].push_back("local-token-" + std::to_string(++logins_));
    return {user, tokens_[user].back()};
}

bool HubAccounts::IsTokenAccepted(int64_t avatarId, const std::string& token) const {
    auto given = tokens_.find(avatarId / ShardsPerUser);
    return given == tokens_.end() || given->second.back() == token;
}

bool HubAccounts::IsTokenReplaced(int64_t avatarId, const std::string& token) const {
    auto given = tokens_.find(avatarId / ShardsPerUser);
    return given != tokens_.end() && token != given->second.back() && std::ranges::count(given->second, token);
}

bool HubAccounts::IsValid(const std::string& token) const {
    return std::ranges::any_of(tokens_, [&](auto& entry) { return entry.second.back() == token; });
}
