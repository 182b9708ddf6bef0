// Mystery boxes.
#include "play/audit.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/gacha.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/lock_storage.h"
#include "ui/framework/items/t_item.h"
#include "ui/states/manager/ui_manager.h"

// Checks that client and service agree about the player's mystery boxes, and plays the way of a
// box from the list into a place and on to its prizes. The audit adds the same five columns from
// the client's data and from the service's record, then compares the slot counts. The plays share
// a fixture whose PullUp drags a listed box upwards and waits until the game is calm. Tickets and
// slots are set on the service in the function given to StartAtLevel. Late responses are arranged
// before the tap or drag that needs them.
AUDIT(MysteryBoxes) {
    auto& me = *DataManager::Instance().MyAvatar;
    for (auto& box : me.RandomBoxList)
        audit.AddClientValues("mystery box", box->SlotNo, box->RandomBoxRef, box->State, box->ExpireAt.ticks);
    for (auto& box : Rules::Me().RandomBoxList)
        audit.AddServiceValues("mystery box", box->SlotNo, box->RandomBoxRef, box->State, box->ExpireAt.ticks);
    audit.Compare("slots for mystery boxes", me.RandomBoxSlotCount, Rules::Me().RandomBoxSlotCount);
    audit.CheckUnlocked("the mystery boxes", LockStorage->MysteryBoxes);
}

namespace {
class MysteryBoxPlay : public PlayTest {
protected:
    static constexpr int LittleBox = 3101, PaintedBox = 3102, GoldenBox = 3103;

    static int Owned(int ticket) { return TItem{TItemType::Ticket, ticket}.OwnedCount(); }
    // Takes a number counted from one, while the widget's children count from zero: PlaceNo(2,
    // "Lock") is "RandomBox Widget/Places/1/Lock".
    static Spot PlaceNo(int number, const std::string& name) {
        return ("RandomBox Widget/Places/" + std::to_string(number - 1) + "/" + name).c_str();
    }
    void OpenScreen() {
        Tap("Main HUD Widget/MenuBar");
        Choose("Main HUD Widget/2-RandomBox/BG");
    }
    // Here box counts from zero, unlike a place's number. The finger goes to the first place not
    // yet owned: with one slot that is number 2. If something covers the purchase button there,
    // the place's "Back" is the target instead.
    void PullUp(int box) {
        Press(("RandomBox Widget/Boxes/" + std::to_string(box) + "/BG").c_str());
        const int next = MyAvatar().RandomBoxSlotCount + 1; // at the others' height, and never covered by a box
        const Spot purchase = PlaceNo(next, "Button");      // covers it once the player may buy it
        MoveFingerTo(purchase.AimToTouch().obstacle.empty() ? purchase : PlaceNo(next, "Back"));
        Play(0.3f);
        Release();
        WaitUntilCalm();
    }
};
}

TEST_F(MysteryBoxPlay, BoxesOpenWithTimeOrForCrystalsAndGiveTheirPrizesOnce) {
    StartAtLevel(9, [] {
        // Two, because the first goes up at once, while the second is refused for want of a place
        // and becomes the last box of the play.
        Rules::Gain(Rules::Stock::Ticket, LittleBox, 2);
        Rules::Gain(Rules::Stock::Ticket, PaintedBox, 1);
        Rules::Earn(Rules::Crystal, 100);
    });
    OpenScreen();
    CheckScreen("three boxes and one place");
    PullUp(0);
    EXPECT_EQ(Owned(LittleBox), 1);
    EXPECT_EQ(MyAvatar().RandomBoxList.size(), 1u);
    CheckScreen("it opens");
    Press(PlaceNo(1, "Item/Icon"));
    WaitForText("It opens in half an hour");
    CheckScreen("its kind");
    Release();
    PullUp(0);
    EXPECT_EQ(Owned(LittleBox), 1) << "there is no room for another";

    service->Fail("RandomBoxSlotAddReq", Fault::Parse("late:3*1"));
    Tap(PlaceNo(2, "Lock")); // the lock belongs to the button below
    Tap(PlaceNo(2, "Button"));
    Back();
    OpenScreen();
    EXPECT_EQ(MyAvatar().RandomBoxSlotCount, 2);
    EXPECT_FALSE(PlaceNo(2, "Button").Object()) << "it was bought before the screen was opened again";
    // A little box is still listed at index 0, so index 1 is the painted one.
    PullUp(1);
    EXPECT_EQ(Owned(PaintedBox), 0);
    Tap(PlaceNo(2, "Skip"));
    Choose(PlaceNo(2, "Skip"));
    CheckScreen("one is ready");
    Press(PlaceNo(2, "Icon"));
    WaitForText("It opens in");
    Release();
    service->Fail("RandomBoxRewardCollectReq", Fault::Parse("late:1"));
    Tap(PlaceNo(2, "Icon"));
    // The first tap's response is still held back, so this tap meets a box that is already being
    // collected.
    Tap(PlaceNo(2, "Reward"));
    EXPECT_LT(PlaceNo(2, "Item/Icon").Object()->scale.x, 1) << "the box dips before its prizes appear";
    WaitUntil("the prizes are there", [] { return Spot("RandomBox Reward Widget/Ok").Object(); });
    WaitUntilCalm();
    CheckScreen("its prizes");
    Choose("RandomBox Reward Widget/Ok");
    EXPECT_EQ(MyAvatar().RandomBoxList[1]->State, Orvo::RandomBoxState::Closed);
    SkipTime(Minutes(31));
    Tap(PlaceNo(1, "Reward"));
    UIManager::Instance().ChangeToBasicState(); // before the box has dipped
    WaitUntilCalm();
    // Opened means ready but not collected. Leaving this early must keep it so, or the next visit
    // would have no prizes to give.
    EXPECT_EQ(MyAvatar().RandomBoxList[0]->State, Orvo::RandomBoxState::Opened);
    OpenScreen();
    Choose(PlaceNo(1, "Reward"));
    UIManager::Instance().ChangeToBasicState(); // the player gets the prizes anyway
    LeaveScreens();

    OpenScreen();
    PullUp(0);
    SkipTime(Minutes(31));
    service->Fail("RandomBoxRewardCollectReq", Fault::Parse("late:0.2*1"));
    Tap(PlaceNo(1, "Icon"));
    Play(0.6f);
    UIManager::Instance().ChangeToBasicState(); // the response arrives while the screen is closing
    Play(1);
    EXPECT_FALSE(Spot("RandomBox Reward Widget/Ok").Object()) << "it would open over the town";
    EXPECT_FALSE(Spot("Main HUD Widget/22_RandomBox").Object()) << "that was the last box";
}

TEST_F(MysteryBoxPlay, TheDraggedBoxIsOpenedEvenIfTheOthersMoveUp) {
    StartAtLevel(12, [] {
        for (int box : {LittleBox, PaintedBox, GoldenBox}) Rules::Gain(Rules::Stock::Ticket, box, 1);
        Rules::Me().RandomBoxSlotCount = 3;
    });
    OpenScreen();
    service->Fail("RandomBoxOpenReq", Fault::Parse("late:1.5*1"));
    Drag("RandomBox Widget/Boxes/0/BG", PlaceNo(3, "Item"));
    Press("RandomBox Widget/Boxes/1/BG");
    MoveFingerTo(PlaceNo(3, "Item"));
    Play(0.5f);
    CheckScreen("one on its way and one in hand");
    // The first drag's response arrives during this pause. Its box leaves the list, and the golden
    // one moves up to index 1 under the finger. The release must still open the painted box, which
    // was there when the finger went down.
    Play(2);
    Release();
    WaitUntilCalm();
    EXPECT_EQ(Owned(PaintedBox), 0);
    EXPECT_EQ(Owned(GoldenBox), 1);
    LeaveScreens();
}
