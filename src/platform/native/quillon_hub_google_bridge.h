#pragma once
#include <string>

// The hub's way to the player's Google account, by its own names. On a desktop assets/device.ini names the account, and
// DeviceAnswers->heard tells of the other calls.
namespace QuillonHubGoogleBridge {
std::string getGoogleAccountId();
void GooglePlayGameAchieveMentsIncrement(const std::string& id, int steps);
void GooglePlayGameAchieveMentsSetSteps(const std::string& id, int steps);
void GooglePlayGameAchieveMentsReveal(const std::string& id);
void GooglePlayGameAchieveMentsUnlock(const std::string& id);
void ShowGooglePlayGameAchieveMents(int requestCode);
}
