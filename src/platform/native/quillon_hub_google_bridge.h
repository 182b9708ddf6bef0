#pragma once
#include <string>

// The functions of the hub's bridge to the player's Google account. On a desktop, assets/device.ini defines the
// account, and DeviceAnswers->onCall is notified of the other calls.
namespace QuillonHubGoogleBridge {
std::string getGoogleAccountId();
void GooglePlayGameAchieveMentsIncrement(const std::string& id, int steps);
void GooglePlayGameAchieveMentsSetSteps(const std::string& id, int steps);
void GooglePlayGameAchieveMentsReveal(const std::string& id);
void GooglePlayGameAchieveMentsUnlock(const std::string& id);
void ShowGooglePlayGameAchieveMents(int requestCode);
}
