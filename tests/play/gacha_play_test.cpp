// The capsule machine.
#include "core/jobs/job_helper.h"
#include "features/gacha/gacha_slot.h"
#include "features/gacha/gacha_widget.h"
#include "play/audit.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/gacha.h"
#include "protocol/lookup.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "ui/framework/items/t_item.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/effects/cue_bird_nest.h"
#include "world/environment/sky_manager.h"

// One function reads the same four facts from the client's data and from the service's, so both
// sides enter them in the same order under "capsules". A change to the facts therefore applies to
// both.
AUDIT(Gacha) {
    auto tell = [](const Orvo::Gacha& gacha, auto say) {
        int closed = 0;
        for (auto& box : gacha.BoxList) closed += box->BoxState == Orvo::GachaBoxState::Closed;
        say(gacha.PickCount, closed, gacha.ExpireAt.ticks, gacha.NextFreeTicketAt.ticks);
    };
    // A side without a gacha enters nothing, so one that exists on a single side leaves values
    // without a counterpart.
    if (auto gacha = DataManager::Instance().MyAvatar->Gacha)
        tell(*gacha, [&](auto... facts) { audit.AddClientValues("capsules", 0, facts...); });
    if (auto gacha = Rules::Me().Gacha)
        tell(*gacha, [&](auto... facts) { audit.AddServiceValues("capsules", 0, facts...); });
}

namespace {
class GachaPlay : public PlayTest {
protected:
    static constexpr int GachaTicket = 3000, OpenLevel = 8, GachaTickets = 12;

    static int Tickets() { return TItem{TItemType::Ticket, GachaTicket}.OwnedCount(); }
    static Spot Machine() { return Thing(IdentifierType::Gacha); }
    // A closed screen counts as not running, so this may be asked at any time, also right after
    // the screen has gone.
    static bool IsRunning() {
        auto screen = WidgetManager::Instance().Get<GachaWidget>();
        return screen && screen->IsRunning();
    }
    // Takes the highest alpha among all slots: 0.2, 1 and 0.6 give 1. The screen must be open,
    // since the widget isn't checked for null.
    static float BrightestLight() {
        float brightest = 0;
        for (auto& slot : WidgetManager::Instance().Get<GachaWidget>()->object->GetAllInChildren<GachaSlot>())
            brightest = std::max(brightest, slot->object->Find("Light")->Get<SpriteView>()->color.a);
        return brightest;
    }
    static Routine SomethingElse() { YIELD(WaitForSeconds(0.3f)); }
    // Reads the client's data, not the service's. A box is closed once it has been drawn: a new
    // board has 0, the first draw makes it 1.
    static int Closed() {
        int closed = 0;
        for (auto& box : MyAvatar().Gacha->BoxList) closed += box->BoxState == Orvo::GachaBoxState::Closed;
        return closed;
    }
};
}

TEST_F(GachaPlay, TheHighestLevelHasPrizesOfItsOwn) {
    constexpr int elsTicket = 2000; // players without El need ten, otherwise they get a special board
    StartAtLevel(30, [] { Rules::Gain(Rules::Stock::Ticket, elsTicket, 10); });
    Choose(Machine());
    CheckScreen("a board for level 30");
    SkyManager::Instance().ChangeSky(E_SKY_STATE::Outdoor_ClearNight, /*variationTime=*/1);
    // Longer than the change of the sky, which takes 1, so the night is complete when the music is
    // checked.
    Play(3);
    EXPECT_EQ(Music(), "BGM-Gacha") << "even when night falls";
    Back();
    Play(2);
    EXPECT_EQ(Music(), "BGM-Outdoor-Night");
}

TEST_F(GachaPlay, ADrawCostsOneTicketAndBringsThePrizeUnderTheLight) {
    StartAtLevel(OpenLevel, [] { Rules::Gain(Rules::Stock::Ticket, GachaTicket, GachaTickets); });
    TeleportTo({-40, -1});
    WaitUntil(
        "a bird shows the free ticket", [] { return Machine().Object()->GetInChildren<CueBirdNest>()->HasBird(); });
    CheckScreen("the machine");
    Choose(Machine());
    CheckScreen("a new board");
    // Read before the free ticket is collected, so that ticket and the one for the draw cancel
    // out: 12 + 1 - 1 = 12.
    const int before = Tickets();
    JobHelper::Push(SomethingElse()); // holds back both responses until it is finished
    Tap("Gacha Widget/BtnFree");
    // The first tap draws and the others fall into the running light. A second draw among them
    // would show as a missing ticket, a second closed box and a PickCount of 2.
    Tap("Gacha Widget/BtnStart", /*times=*/70);
    WaitUntilCalm();
    EXPECT_EQ(Tickets(), before) << "one ticket was received, and one used";
    EXPECT_FALSE(IsRunning()) << "the taps were meant to hurry the light, not to draw again";
    EXPECT_EQ(Closed(), 1);
    EXPECT_EQ(MyAvatar().Gacha->PickCount, 1);
    Play(3);
    CheckScreen("the prize");
    Tap("Gacha Widget/BtnStart");
    // Long enough for the light to start, short enough that it still runs when the screen is
    // closed.
    Play(0.5f);
    CheckScreen("the light runs");
    UIManager::Instance().ChangeToBasicState(); // like anything else that closes the screen
    WaitUntilCalm();
    EXPECT_EQ(Closed(), 2) << "drawn, and the audit finds the prize in the stores";
    // The client's data is loaded anew, which shows that the service has kept the interrupted draw
    // too.
    LogInAgain();
    EXPECT_EQ(Closed(), 2);
    Choose(Machine());
    Choose("Gacha Widget/BtnRestart");
    EXPECT_EQ(Closed(), 0);
    LeaveScreens();
}

TEST_F(GachaPlay, OffersANewBoardAfterFivePicksAndSellsMissingTickets) {
    // With the free ticket these are 9, exactly what five picks cost, so none is left at the end.
    StartAtLevel(OpenLevel, [] { Rules::Gain(Rules::Stock::Ticket, GachaTicket, 8); });
    // The response is late, so the second round of the loop asks again while the first request is
    // still open. A second ticket would make 10 instead of 9.
    service->Fail("GachaFreeTicketCollectReq", Fault::Parse("late:4*1"));
    for (int impatient = 0; impatient < 2; ++impatient) {
        Tap(Machine());
        Tap("Gacha Widget/BtnFree");
        Back();
    }
    Choose(Machine());
    ASSERT_EQ(Tickets(), 9) << "there is one free ticket";
    for (int pick = 1; pick <= 5; ++pick) {
        Tap("Gacha Widget/BtnStart");
        WaitUntil("the light runs", IsRunning);
        Play(0.3f);
        // Eight looks, about 0.1 seconds apart, from 0.3 to 1.0 seconds after the light was seen
        // running.
        for (int look = 0; look < 8; ++look, Play(0.1f)) // the light may stop soon after that
            ASSERT_EQ(BrightestLight(), 1) << "the light may slow down, but not go out";
        // The next round taps the same button, and while the light runs, a tap would only hurry
        // it.
        WaitUntil("the light has stopped", [] { return !IsRunning(); });
        if (pick != 2) continue;
        WaitForText("The next turn takes 2 tickets.");
        CheckScreen("more expensive turns");
    }
    WaitUntilCalm();
    EXPECT_EQ(Tickets(), 0);
    EXPECT_FALSE(Spot("Gacha Widget/BtnStart").Object());
    Play(3); // the last prize has arrived
    CheckScreen("all picks are used");
    // The first tap brings the new board. As there are no tickets left, a draw started by the
    // others would open the shop, which is why its absence is checked.
    Tap("Gacha Widget/BtnChallenge", /*times=*/3);
    WaitUntilCalm();
    EXPECT_FALSE(Spot("Multi Shop Widget/Close").Object()) << "the extra taps don't start a draw";
    Choose("Gacha Widget/BtnStart");
    EXPECT_TRUE(Spot("Multi Shop Widget/Close").Object());
    LeaveScreens();
}
