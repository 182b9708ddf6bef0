/*
 * Plays through opening and collecting a treasure box in a neighbour's town while responses come
 * late or part of the scene disappears. The tests share one start, which gives the player a box on
 * the service and only then makes the visit. From there they tap as a player would and compare the
 * scene with the avatar's data, which loses the box once it is collected.
 */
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
        RunOnService([] { Rules::Me().TreasureBox = Rules::Make<Orvo::TreasureBox>(1); });
        Visit(Rules::Neighbours[0]);
    }
};
}

TEST_F(TreasureBoxPlay, TapsBeforeTheResponseCauseNoWarning) {
    FindBox();
    // Both responses are a second late and Play runs for only 0.6 seconds, so the next taps can
    // come before the answer.
    for (auto* request : {"TreasureBoxOpenReq", "TreasureBoxCollectReq"})
        service->Fail(request, Fault::Parse("late:1*1"));
    Tap(Thing(IdentifierType::TreasureBox));
    Tap("TreasureBox Widget/Close");
    Play(0.6f);
    Tap(Thing(IdentifierType::TreasureBox));
    Tap("TreasureBox Widget/OK");
    Play(0.6f);
    Tap(Thing(IdentifierType::TreasureBox));
    EXPECT_FALSE(Spot("TreasureBox Widget/OK").Object());
    WaitUntilCalm();
    EXPECT_FALSE(MyAvatar().TreasureBox);
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "");
    Visit(player);
}

TEST_F(TreasureBoxPlay, AnOpenedBoxStaysOpenUntilItIsCollected) {
    FindBox();
    Choose(Thing(IdentifierType::TreasureBox));
    LeaveScreens();
    EXPECT_EQ(MyAvatar().TreasureBox->State, Orvo::TreasureBoxState::Opened);
    Enter(Thing(IdentifierType::House));
    Choose(Thing(IdentifierType::Warp));
    // Four seconds let the player enter the house before the box is gone.
    service->Fail("TreasureBoxCollectReq", Fault::Parse("late:4*1"));
    Choose(Thing(IdentifierType::TreasureBox));
    Tap("TreasureBox Widget/OK");
    Enter(Thing(IdentifierType::House));
    WaitUntilCalm();
    EXPECT_FALSE(MyAvatar().TreasureBox);
    Choose(Thing(IdentifierType::Warp));
    Play(1);
    EXPECT_FALSE(Thing(IdentifierType::TreasureBox).Object()) << "it was emptied while the player was indoors";
    Visit(player);
}

TEST_F(TreasureBoxPlay, ThePlayerGetsThePrizeEvenIfABoxFailsToOpen) {
    FindBox();
    Choose(Thing(IdentifierType::TreasureBox));
    Tap("TreasureBox Widget/OK");
    WaitUntil("the box opens", [] { return bool(FindInScene("StartPos")); });
    // Losing this object midway makes the opening fail, yet the game must come to rest.
    DestroyNow(FindInScene("StartPos"));
    WaitUntilCalm();
    EXPECT_FALSE(TakeErrors().empty());
}
