#include "services/hub_accounts.h"
#include <algorithm>

HubAccounts::Login HubAccounts::LogIn(const std::string& device) {
    int64_t user = users_.try_emplace(device, FirstUser + int64_t(users_.size())).first->second;
    tokens_[user] = "local-token-" + std::to_string(++logins_);
    return {user, tokens_[user]};
}

bool HubAccounts::Admits(int64_t avatarId, const std::string& token) const {
    auto given = tokens_.find(avatarId / ShardsPerUser);
    return given == tokens_.end() || given->second == token;
}

bool HubAccounts::IsValid(const std::string& token) const {
    return std::ranges::any_of(tokens_, [&](auto& entry) { return entry.second == token; });
}
