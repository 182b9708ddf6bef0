#include "platform/native/quillon_hub_google_bridge.h"
#include "platform/native/device_answers.h"

namespace QuillonHubGoogleBridge {
std::string getGoogleAccountId() { return DeviceAnswers->Get("account", "google"); }

void GooglePlayGameAchieveMentsIncrement(const std::string& id, int steps) {
    DeviceAnswers->ReportCall(__func__, id, steps);
}

void GooglePlayGameAchieveMentsSetSteps(const std::string& id, int steps) {
    DeviceAnswers->ReportCall(__func__, id, steps);
}

void GooglePlayGameAchieveMentsReveal(const std::string& id) { DeviceAnswers->ReportCall(__func__, id); }

void GooglePlayGameAchieveMentsUnlock(const std::string& id) { DeviceAnswers->ReportCall(__func__, id); }

void ShowGooglePlayGameAchieveMents(int requestCode) { DeviceAnswers->ReportCall(__func__, requestCode); }
}
