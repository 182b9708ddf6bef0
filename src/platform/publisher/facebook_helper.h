// The social network. This client has none: nobody is ever logged in there, and all that is asked of it does nothing.
#pragma once
#include <cstdint>
#include <string>

namespace FacebookHelper {
inline bool IsLoggedIn() { return false; }
inline bool IsInit() { return true; }
inline int64_t GetUserId() { return 0; }
inline void FBInit() {}
void FBLogin(); // tells the player that there is none
inline void FBLogout() {}
inline void FBRefresh() {}
inline void FBGameFriendList() {}
inline void FriendInvite() {}
inline void LogPurchase(float /*priceAmount*/, const std::string& /*currency*/, const std::string& /*productName*/) {}
void UpdateGUI(); // the open screens of the town that show who is logged in
}
