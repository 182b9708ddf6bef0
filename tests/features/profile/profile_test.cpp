// Profiles of other players: responses that arrive late, are negative, or are about another player.
#include "features/profile/social_info_widget.h"
#include "protocol/avatar.h"
#include "screen_test.h"
#include "state/avatar/character_appearence_data.h"
#include "ui/states/screens/avatar_info.h"

namespace {
struct ProfileTest : ScreenTest {
    ProfileTest() {
        me->Level = 20;
        Sample::RespondTo<Orvo::AvatarPreviewReq>([](auto& request) {
            auto ack = New<Orvo::AvatarPreviewAck>();
            // Player 9 doesn't exist. That response carries no preview, so the function has to
            // return before it fills in a name.
            ack->Result = request.AvatarId == 9 ? Orvo::PreviewResult::BadAvatarId : Orvo::PreviewResult::Success;
            if (request.AvatarId != 9) ack->Preview = New<Orvo::AvatarPreview>();
            if (!ack->Preview) return ack;
            ack->Preview->Nickname = request.AvatarId == 7 ? "Ann" : "Bo";
            ack->Preview->Outfit = DataManager::Instance().MyAvatar->Appearence->GetAvatarOutfit();
            return ack;
        });
    }
    static Ptr<SocialInfoWidget> Open(int64_t avatarID) {
        Screens::ShowAvatarInfo(avatarID);
        // Lets the screen open without delivering any response, so callers get a screen that is
        // still waiting for its profile.
        Run(0.6f);
        return WidgetManager::Instance().Get<SocialInfoWidget>();
    }
};
}

TEST_F(ProfileTest, ALateProfileDoesNotFillAnotherPlayersScreen) {
    Open(7);
    auto screen = Open(8); // the response for player 7 is still pending
    // Tells the screen of player 8 that the profile of player 7 is there, which it must ignore.
    screen->FetchData(7);
    EXPECT_FALSE(screen->Find("Child/BaseInfo")->ActiveSelf());
    EXPECT_FALSE(screen->Find("Child/TownButton")->ActiveSelf()) << "nobody to visit yet";
    // Repeated so that the responses for both players get through. Whichever comes last, only Bo's
    // name may appear.
    for (int responses = 0; responses < 3; ++responses) DeliverResponses();
    EXPECT_EQ(TextOf(screen->Find("Child/BaseInfo/Name")), "Bo");
    EXPECT_TRUE(screen->Find("Child/TownButton")->ActiveSelf());
    EXPECT_FALSE(screen->Find("Child/PictureMenu/Report")->Get<TButtonEnabler>()->enableButton) << "Bo has no picture";
}

TEST_F(ProfileTest, AnUnknownPlayersScreenStaysEmptyAndStopsWaiting) {
    auto screen = Open(9);
    DeliverResponses();
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "Alert_UnknownUser");
    EXPECT_FALSE(screen->Find("Child/BaseInfo")->ActiveSelf());
    // The failed request must also take down the waiting panel, or it would keep covering the
    // game.
    EXPECT_EQ(TWaitPanel::PlayingCount(), 0);
}
