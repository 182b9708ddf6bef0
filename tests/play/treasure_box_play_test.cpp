#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/gacha.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"

namespace {
class TreasureBoxPlay : public PlayTest {
protected:
    void FindBox() { // in a neighbour's town
        StartGrown();
        OnService([] { Rules::Me().TreasureBox = Rules::Make<Orvo::TreasureBox>(1); });
        Visit(Rules::Neighbours[0]);
        Choose(Thing(IdentifierType::TreasureBox));
    }
};
}

TEST_F(TreasureBoxPlay, WhoLeavesABoxOpenFindsItSoWhenHeComesBack) {
    FindBox();
    LeaveScreens();
    EXPECT_EQ(Mine().TreasureBox->State, Orvo::TreasureBoxState::Opened);
    Enter(Thing(IdentifierType::House));
    Choose(Thing(IdentifierType::Warp));
    Choose(Thing(IdentifierType::TreasureBox));
    Choose("TreasureBox Widget/OK");
    WaitUntilCalm();
    EXPECT_FALSE(Mine().TreasureBox);
    Visit(player);
}

TEST_F(TreasureBoxPlay, ABoxThatFailsToOpenKeepsNeitherThePlayerNorWhatIsInIt) {
    FindBox();
    Tap("TreasureBox Widget/OK");
    WaitUntil("the box opens", [] { return bool(OnScreen("StartPos")); });
    DestroyNow(OnScreen("StartPos"));
    WaitUntilCalm();
    EXPECT_FALSE(TakeErrors().empty());
}
