// The requests of the profile and of the town's settings, over the wire.
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "requests/avatar/profile_requests.h"
#include "requests/town/town_requests.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/social/social_data.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"

namespace {
class SettingsRequests : public PlayTest {};
}

// Sends the changes with the request helpers, without any screen, and follows them from the client
// to the service and back through a new login.
TEST_F(SettingsRequests, SettingsTakeEffectAtOnceAndAreKeptAfterANewLogin) {
    constexpr auto letters = Blueprint::AvatarPreferenceType::LetterAdd;
    Start();
    NetworkHelper::SendAvatarGreetingChange("Come in!");
    NetworkHelper::SendAvatarPreferenceUpdate({Rules::Make<Orvo::AvatarPreference>(letters, /*active=*/false)});
    NetworkHelper::SendTownDayNightStateChangeReq(Orvo::TownDayNightState::DayAlways);
    WaitUntilCalm();
    EXPECT_FALSE(MyAvatar().AvatarPreferences.at(letters));
    // The client's copy alone wouldn't show that the change was stored, so the service's own
    // record is read as well.
    RunOnService([] {
        auto& kept = Rules::Me().AvatarPreferenceList;
        EXPECT_FALSE(Rules::Find(kept, &Orvo::AvatarPreference::Type, letters)->Active);
    });
    // The first pass reads what the client holds after the responses, the second what the login
    // has brought.
    for (bool again : {false, true}) {
        if (again) LogInAgain();
        EXPECT_EQ(Data().Resident->Greeting, "Come in!");
        EXPECT_EQ(Data().Town->TownDayNightState, Orvo::TownDayNightState::DayAlways);
    }
}

TEST_F(SettingsRequests, AProfileIsStoredAndAnUnknownOneFailsQuietly) {
    constexpr int64_t nobody = 77;
    Start();
    NetworkHelper::SendAvatarPreview(Rules::Neighbours[1]);
    NetworkHelper::SendAvatarPreview(nobody);
    WaitUntilCalm();
    EXPECT_EQ(Data().SocialInfos[Rules::Neighbours[1]]->AvatarInfo->Nickname, "Oskar");
    // Asks with contains because the brackets used above would, on a standard map, add the missing
    // entry themselves.
    EXPECT_FALSE(Data().SocialInfos.contains(nobody));
}
