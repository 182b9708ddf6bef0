#pragma once
#include "platform/native/quillon_hub_google_bridge.h"

struct GoogleProductItem {
    std::string ProductId;
    bool IsPaidItem = false;
};

// The player's Google account and its achievements.
namespace GooglePlayServiceHelper {
inline constexpr auto& GetGoogleAccountId = QuillonHubGoogleBridge::getGoogleAccountId;
inline constexpr auto& AchieveMentsIncrement = QuillonHubGoogleBridge::GooglePlayGameAchieveMentsIncrement;
inline constexpr auto& AchieveMentsSetSteps = QuillonHubGoogleBridge::GooglePlayGameAchieveMentsSetSteps;
inline constexpr auto& AchieveMentsReveal = QuillonHubGoogleBridge::GooglePlayGameAchieveMentsReveal;
inline constexpr auto& AchieveMentsUnlock = QuillonHubGoogleBridge::GooglePlayGameAchieveMentsUnlock;
inline void ShowAchieveMents() { QuillonHubGoogleBridge::ShowGooglePlayGameAchieveMents(/*requestCode*/ 10000); }
}
