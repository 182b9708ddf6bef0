// PlayTest's finger reaches only what a player can reach, and its checks find what they promise to find.
#include "features/mail/mail_box_widget.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/farm.h"
#include "protocol/mail.h"
#include "protocol/town.h"
#include "requests/production/farm_requests.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/production/farm_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"

namespace {
class FingerPlay : public PlayTest {
protected:
    // Turns the Stuck exception that Tap throws into its message, so a test can compare the
    // reason; other exceptions pass through. A tap that succeeds has really happened, with its
    // effects on the game, and yields the fixed text that the scroll test compares against.
    std::string WhyNot(Spot spot) {
        try {
            Tap(spot);
        } catch (const Stuck& stuck) {
            return stuck.what();
        }
        return "it was tapped";
    }
    static void OpenMailBox() { UIManager::Instance().ChangeToGUIView<MailBoxWidget>(GUIViewOption::Default); }
};
}

TEST_F(FingerPlay, ATapThatNoPlayerCouldMakeFailsWithTheReason) {
    Start();
    // Matches only part of the message, so the rest of its wording may change. A tap that goes
    // through fails here too, because "it was tapped" contains none of the expected reasons.
    auto expectRefusal = [&](Spot spot, const char* reason) {
        EXPECT_PRED_FORMAT2(testing::IsSubstring, reason, WhyNot(spot));
    };
    expectRefusal("No Such Widget/Close", "isn't there");
    expectRefusal(GridPos(500, 500), "out of view");
    // Keeping just x and z aims at the ground where the house stands, not at the house, so the
    // house itself is in the way.
    Vec3 house = *Thing(IdentifierType::House).PlaceInTown();
    expectRefusal(GridPos(Vec2{house.x, house.z}), "behind");

    OpenMailBox();
    WaitUntilCalm();
    expectRefusal(Thing(IdentifierType::House), "covered");
    WidgetManager::Instance().SysMessagePopup(MessageType::Info, "Hello");
    WaitForText("Hello");
    // The same button is tapped successfully below, once OK has dismissed the popup, so the popup
    // alone accounts for this refusal.
    expectRefusal("MailBox Widget/Close", "covered");
    Tap(Labelled("OK"));
    Tap("MailBox Widget/Close");
}

TEST_F(FingerPlay, ADragMovesTheViewAndTheBackKeyClosesAScreen) {
    Start();
    auto camera = GameManager->Scene->CameraController;
    Vec3 before = camera->GetLookAtPos();
    // Pulling the ground 4 cells towards lower x moves the view towards higher x; the check asks
    // for more than 2.
    Drag(GridPos(-13, -21), GridPos(-17, -21));
    EXPECT_GT(camera->GetLookAtPos().x, before.x + 2);

    OpenMailBox();
    WaitUntilCalm();
    Back();
}

TEST_F(FingerPlay, ScrollToBringsAListItemWithinReach) {
    constexpr int letters = 12;
    Start([] {
        // Amounts run from 101 to 112, one per letter, so "111" singles out one letter and the
        // coins gained show which was collected.
        for (int coins = 101; coins <= 100 + letters; ++coins) {
            auto mail = Rules::Make<Orvo::Mail>();
            mail->Coin = coins;
            Rules::SendMail(player, Blueprint::MailType::Coupon, mail);
        }
    });
    OpenMailBox();
    const int before = MyAvatar().Money->Coin();
    Spot collect = Beside(Labelled("111"), "Collect");
    // Without this check the test would also pass if the letter were in reach from the start and
    // ScrollTo did nothing.
    EXPECT_NE(WhyNot(collect), "it was tapped");
    ScrollTo(collect, "MailBox Widget");
    CheckScreen("scrolled");
    Tap(collect);
    WaitUntilCalm();
    EXPECT_EQ(MyAvatar().Money->Coin(), before + 111);
    Back();
}

TEST_F(FingerPlay, WaitUntilCalmWaitsForTheLastOfManyResponses) {
    constexpr int moves = 20;
    Start();
    // Each move gives the same farm a different z, from 21 to 40, so stopping at an earlier
    // response would leave z below 40.
    for (int z = 21; z <= 20 + moves; ++z) NetworkHelper::SendFarmMove(1, Rules::Make<Orvo::GrPos>(-30, z));
    WaitUntilCalm();
    EXPECT_EQ(Data().Farms.at(1)->GridPos, GridPos(-30, 20 + moves));
    LogInAgain();
}

TEST_F(FingerPlay, FaultsReportsEverythingThatIsWrong) {
    constexpr int milk = 20111;
    Start();
    // Starting from an empty list ties the faults found later to the steps below.
    ASSERT_EQ(Faults(), Texts());
    // These changes are made on the service alone, so the client still has 10 hearts against 11,
    // lacks the added goods and keeps the removed farm.
    RunOnService([] {
        Rules::Me().AvatarMoney->Heart = 11;
        Rules::Gain(Rules::Stock::Stuff, milk, 1);
        Rules::Remove(Rules::Town().FarmList, Rules::Town().FarmList[0]);
    });
    // The lock is left held and the mail box left open on purpose: both must show up as faults.
    MyAvatar().Seed->TryLock();
    OpenMailBox();
    Log::Warning("Hat has no model: Cap is shown instead");

    // Joining all faults into one string lets each be looked for regardless of order or of further
    // entries.
    std::string faults = testing::PrintToString(Faults());
    for (auto fault :
        {"hearts: the client has 10, the service 11", "goods 20111", "farm 1", "the silo is locked", "GUIView", "Cap"})
        EXPECT_PRED_FORMAT2(testing::IsSubstring, fault, faults);
    LogInAgain();
}
