// The train journey that the program can be started with, for players who have already finished the tutorials.
#include "app/startup/first_journey.h"
#include "play/guest.h"
#include "play/play_test.h"
#include "services/rules/people/friends.h"
#include "services/rules/player.h"
#include "state/town/town_data.h"

namespace {
// The tests own their journeys and update them by hand, so a journey only moves on while Watch is
// running.
class FirstJourneyTest : public PlayTest {
protected:
    static constexpr int64_t rosa = Rules::Neighbours[0];

    // Runs frames for the given game time and updates the journey after each one, which is how it
    // notices whether the player is busy or free.
    void Watch(FirstJourney& journey, float seconds) {
        for (double end = Time::now + seconds; Time::now < end;) {
            Step();
            journey.Update();
        }
    }
};
}

TEST_F(FirstJourneyTest, APlayerWhoHasArrivedCanTravelFreely) {
    Start();
    FirstJourney journey(player);
    Tap("Main HUD Widget/MailBox");
    // The open mailbox keeps the player busy until the next visit, as a tutorial would.
    Watch(journey, 1);
    Visit(rosa);
    // Six seconds are more than the four that are enough for a departure in the next test, so a
    // journey that was still pending would have left.
    Watch(journey, 6);
    EXPECT_EQ(Data().Town->ID, rosa);
    FirstJourney toRosa(rosa);
    Watch(toRosa, 1);
    Visit(player);
    Watch(toRosa, 6);
    EXPECT_EQ(Data().Town->ID, player);
}

TEST_F(FirstJourneyTest, ATrainWaitsUntilThePlayerHasBeenFreeForAFewSeconds) {
    Start();
    FirstJourney journey(rosa);
    // Each round leaves the player free for two seconds and then busy for four. That makes six
    // free seconds in all, yet the journey stays pending: the wait starts anew after an
    // interruption, and the four unbroken seconds below complete it.
    for (int page = 0; page < 3; ++page) {
        Watch(journey, 2);
        EXPECT_EQ(State(), UIState::Normal) << "page " << page;
        Tap("Main HUD Widget/MailBox");
        Watch(journey, 4);
        Choose("MailBox Widget/Close");
    }
    EXPECT_TRUE(journey.IsPending());
    Watch(journey, 4);
    WaitUntil("the town is open", [] { return Data().Town && Data().Town->ID == rosa && Data().TownLoadFinished; });
    WaitUntilCalm();
    EXPECT_FALSE(journey.IsPending());
}

TEST_F(FirstJourneyTest, APlayerStaysWithAVisitorWhomTheyWereAboutToVisit) {
    Start();
    FirstJourney journey(rosa);
    {
        Guest visitor(*service, rosa, player, [this] { Step(); });
        visitor.Send(visitor.SpawnAt({-14, -24}, /*height=*/0));
        Watch(journey, 6);
        EXPECT_EQ(Data().Town->ID, player);
    }
    // The visitor ended with the block above. Another six free seconds bring no departure, so the
    // journey was dropped, not postponed.
    Watch(journey, 6);
    EXPECT_EQ(Data().Town->ID, player);
    EXPECT_FALSE(journey.IsPending());
}
