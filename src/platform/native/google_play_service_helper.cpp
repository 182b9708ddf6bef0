#include "platform/native/google_play_service_helper.h"
#include "foundation/format.h"
#include "platform/native/device_answers.h"

namespace GooglePlayServiceHelper {
std::string GetGoogleAccountId() { return DeviceAnswers->Get("account", "google"); }

void AchieveMentsIncrement(const std::string& id, int numSteps) {
    DeviceAnswers->Hear("GooglePlayGameAchieveMentsIncrement", Format("{0} {1}", id, numSteps));
}

void AchieveMentsSetSteps(const std::string& id, int numSteps) {
    DeviceAnswers->Hear("GooglePlayGameAchieveMentsSetSteps", Format("{0} {1}", id, numSteps));
}

void AchieveMentsReveal(const std::string& id) { DeviceAnswers->Hear("GooglePlayGameAchieveMentsReveal", id); }

void AchieveMentsUnlock(const std::string& id) { DeviceAnswers->Hear("GooglePlayGameAchieveMentsUnlock", id); }

void ShowAchieveMents() {
    constexpr int requestCode = 10000; // of that page
    DeviceAnswers->Hear("ShowGooglePlayGameAchieveMents", std::to_string(requestCode));
}
}
