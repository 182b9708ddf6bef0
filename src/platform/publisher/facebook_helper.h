// Facebook. This client doesn't support it: nobody is ever logged in there, and most functions do nothing.
#pragma once
#include <cstdint>
#include <string>

namespace FacebookHelper {
inline bool IsLoggedIn() { return false; }
inline bool IsInit() { return true; }
inline int64_t GetUserId() { return 0; }
inline void FBInit() {}
void FBLogin(); // tells the player that Facebook isn't available
inline void FBLogout() {}
inline void FBRefresh() {}
inline void FBGameFriendList() {}
inline void FriendInvite() {}
inline void LogPurchase(float /*priceAmount*/, const std::string& /*currency*/, const std::string& /*productName*/) {}
void UpdateGUI(); // updates the open screens in the town that show who is logged in
}
