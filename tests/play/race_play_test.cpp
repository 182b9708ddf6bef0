// The race between guilds: the finger opens it, takes an order, fulfils it, looks at the track, and collects the rewards.
#include "features/guild/race/guild_race_widget.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/guild_race.h"
#include "protocol/table.h"
#include "services/rules/guild/race.h"
#include "state/avatar/my_avatar_data.h"
#include "state/guild/avatar_guild_race_order_data.h"
#include "state/guild/guild_race_data.h"

namespace race_play {
class RacePlay : public PlayTest {
protected:
    void StartOnRaceDay() {
        StartGrown();
        WaitUntilCalm();
        LeaveScreens();
        TimeSpan into;
        service->ActAs(player, player, [&] { into = Rules::Now() - Rules::PresentTurn().startAt; });
        if (into > Hours(16)) {
            Skip(Days(2) - into + Hours(1));
            LogInAgain();
            LeaveScreens();
        }
    }
    void OpenRace() { Choose(Thing(IdentifierType::GuildRaceLandingPort)); }
    void TakeFirstOrder() {
        Choose("Guild Race Widget/Orders/Boxes/View/Grid/0");
        Choose(Labelled("Take it"));
        Choose(Labelled("Yes"));
    }
    static Ref<AvatarGuildRaceOrderTaskData> Task() { return Mine().AvatarGuildRaceOrder->GetActiveTaskOrder(); }
    void Fulfil() {
        auto order = Row<Blueprint::GuildRaceOrder>(Task()->OrderRef);
        service->ActAs(
            player, player, [&] { Rules::Did(order->Action, order->ActionParam1, int(order->ActionParam2)); });
        WaitUntil("the task is done", [&] { return !Task() || Task()->TaskValue == order->ActionParam2; });
    }
};

TEST_F(RacePlay, AnOrderBringsPointsAndTheRaceItsRewards) {
    StartOnRaceDay();
    OpenRace();
    See("Open the race");
    Moment("nobody has opened it");
    Choose(Labelled("Open the race"));
    Moment("the orders");
    TakeFirstOrder();
    ASSERT_TRUE(Task());
    Moment("at work");
    LeaveScreens();
    LogInAgain();
    LeaveScreens();
    ASSERT_TRUE(Task());
    Fulfil();
    OpenRace();
    WaitUntil("the points are fetched", [] { return Mine().GuildRace->RaceData->Score > 0; });
    WaitUntilCalm();
    EXPECT_FALSE(Task());
    Moment("points for the guild");
    Choose(Labelled("Track"));
    Moment("the track");
    Choose(Labelled("Leagues"));
    Moment("the leagues");
    Back();
    Choose(Labelled("Members"));
    Moment("what each has done");
    LeaveScreens();

    Skip(Days(1));
    OpenRace();
    WaitUntilCalm();
    Moment("the result");
    if (Shows("Collect")) Choose("Guild Race Widget/Result/Receive");
    LeaveScreens();
}

TEST_F(RacePlay, AnOrderCanBeGivenUpOrReplaced) {
    StartOnRaceDay();
    OpenRace();
    Choose(Labelled("Open the race"));
    TakeFirstOrder();
    Choose("Guild Race Widget/Orders/Side/Buttons/Drop");
    Choose(Labelled("Yes"));
    EXPECT_FALSE(Task());
    Choose("Guild Race Widget/Orders/Boxes/View/Grid/1");
    Choose("Guild Race Widget/Orders/Side/Buttons/Discard");
    Choose(Labelled("Yes"));
    Choose("Guild Race Widget/Orders/Boxes/View/Grid/1");
    Moment("a pause");
    Choose("Guild Race Widget/Orders/Side/Buttons/Skip");
    LeaveScreens();
}
}
