#pragma once
#include "platform/publisher/loading_step.h"
#include <string>

class SystemResult;

// The publisher's account, payments and statistics.
namespace ZentroAdapter { // TODO
void TraceLogout();
void EndGameServer();
void LogoutUser();
void OpenSDKExit(); // asks whether the player wants to leave the game

inline void Logout(bool /*force*/) {}
inline void SetLoginUser(const std::string& /*userID*/) {}
inline void SetNewUser(const std::string& /*userID*/) {}
inline void UpdateUserInfo() {}
inline int GetChannelId() { return 0; }            // the store that the game came from
inline std::string GetChannelHead() { return ""; } // the address of the player's picture there
inline void SetPendingPayments(
    bool /*pending*/, const std::string& /*transactionId*/, int /*saleItemRef*/, int /*paymentRef*/) {}

// ---- statistics
inline void TraceLoading(LoadingType, LoadingStep) {}
inline void TraceLogin() {}
inline void TraceRoleCreate() {}
inline void TraceRoleLogin(int /*crystals*/) {}
inline void TraceClientError(const SystemResult&) {}

// ---- the help desk
inline bool IsHelpshiftAvailable() { return false; }
inline void OpenConversation() {}
inline void RequestUnreadMessagesCount() {}
}
