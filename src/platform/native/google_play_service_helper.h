#pragma once
#include <string>

struct GoogleProductItem {
    std::string ProductId;
    bool IsPaidItem = false;
};

// The player's Google account and its achievements. On a desktop assets/device.ini names the account, and
// DeviceAnswers->heard tells what the hub's bridge to it would be asked.
namespace GooglePlayServiceHelper {
std::string GetGoogleAccountId();
void AchieveMentsIncrement(const std::string& id, int numSteps);
void AchieveMentsSetSteps(const std::string& id, int numSteps);
void AchieveMentsReveal(const std::string& id);
void AchieveMentsUnlock(const std::string& id);
void ShowAchieveMents();
}
