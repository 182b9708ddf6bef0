// The dock with its rafts, and the dragon boats.
#include "characters/players/player_character.h"
#include "core/game/game_manager.h"
#include "features/orders/raft/raft_widget.h"
#include "play/audit.h"
#include "play/play_test.h"
#include "protocol/boat.h"
#include "protocol/craft.h"
#include "protocol/factory.h"
#include "protocol/list_search.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/orders/raft_data.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "world/cached_scene_objects.h"
#include "world/deliveries/raft.h"
#include "world/scene/ground.h"

AUDIT(Rafts) {
    if (auto raft = DataManager::Instance().Raft.Get()) {
        audit.Client("raft", 1, raft->State, raft->WillOpenAt.ticks, raft->RaftOrderRefID, raft->Columns.size());
        for (auto& box : raft->Boxes)
            audit.Client("box of the raft", box->BoxNo, box->BoxState, box->HelpState, box->HelperId());
        audit.Unlocked("the raft", raft);
    }
    if (auto raft = Rules::Town().Raft) {
        audit.Service("raft", 1, raft->RaftState, raft->WillOpenAt.ticks, raft->RaftOrderRef, raft->ColumnList.size());
        for (auto& box : raft->BoxList)
            audit.Service("box of the raft", box->BoxNo, box->BoxState, box->HelpState, box->HelperId());
    }
}

namespace {
class BoatsPlay : public PlayTest {
protected:
    static constexpr int DockLevel = 11;

    static Spot TheDock() { return Thing(IdentifierType::SlotBuilding); }
    static Ref<RaftData> TheRaft() { return Data().Raft; }
    static Spot OnRaft(const std::string& name) { return ("Raft Widget/" + name).c_str(); }
    static Ptr<Raft> RaftOnWater() { return RaftFleet::OfTown()->Head(); }

    // What those boxes ask for, in the words of the rules.
    static void OwnGoodsFor(std::vector<int> boxNumbers) {
        for (int boxNo : boxNumbers) {
            auto column = Rules::Find(Rules::Town().Raft->ColumnList, &Orvo::RaftColumn::ColumnNo, int16_t(boxNo % 10));
            Rules::GainEvenIfFull(column->ItemRef, column->ItemCount);
        }
    }
};
}

TEST_F(BoatsPlay, TheDockIsRepairedAndItsFirstRaftRowsIn) {
    StartAtLevel(DockLevel, [] { Rules::Earn(Rules::Coin, 5000); });
    StandAt({-38, -24});
    Moment("the broken dock");
    Tap(TheDock());
    Choose(ActionButtonID::BuildingRepair);
    Moment("its repair");
    Choose("Building Repair Widget/Repair");
    Moment("under repair");
    Skip(Minutes(11));
    Choose(TheDock());
    ASSERT_TRUE(TheRaft());
    EXPECT_EQ(TheRaft()->RaftState, ::RaftState::Arriving);
    Play(28);
    Moment("the raft comes");
    WaitUntil("the raft is moored", [] { return TheRaft()->RaftState == ::RaftState::Anchored; });
    Play(2);
    Moment("moored");
    Choose(TheDock());
    See("Raft");
    Moment("its boxes");
    LeaveScreens();
}

TEST_F(BoatsPlay, ARaftIsFilledAndSentOffAndTheNextOneIsCalled) {
    StartGrown([] { OwnGoodsFor({11, 21, 22, 23}); });
    const int coins = Mine().Money->Coin();
    Choose(TheDock());
    Tap(OnRaft("11/Active"));
    Moment("a box is chosen");
    Choose(OnRaft("Action/Supply"));
    EXPECT_EQ(TheRaft()->CountBoxes(1, Orvo::RaftBoxState::Closed), 1);
    EXPECT_GT(Mine().Money->Coin(), coins);
    Choose(OnRaft("L2/Button-Now"));
    EXPECT_TRUE(TheRaft()->IsLineFull(2));
    Moment("a line is full");

    Tap(OnRaft("12/Active"));
    Choose(OnRaft("Action/Help"));
    EXPECT_EQ(FindBy(TheRaft()->Boxes, &Orvo::RaftBox::BoxNo, 12)->HelpState, Orvo::RaftBoxHelpState::NeedHelp);
    Skip(Minutes(11));
    WaitUntil("a neighbour has helped", [] { return FindBy(TheRaft()->Boxes, &Orvo::RaftBox::BoxNo, 12)->HelperId(); });
    Choose(OnRaft("Button")); // first the help is to be accepted
    Moment("somebody has helped");
    Choose(OnRaft("12/Closed"));
    EXPECT_EQ(TheRaft()->CountBoxes(1, Orvo::RaftBoxState::Closed), 2);

    Tap(OnRaft("Button"));
    Moment("before it leaves");
    Choose(OnRaft("Confirm/Send"));
    EXPECT_EQ(TheRaft()->State, Orvo::RaftState::Waiting);
    EXPECT_EQ(TheRaft()->RaftState, ::RaftState::Departing);
    Play(15);
    Moment("it leaves");

    Choose(TheDock());
    Moment("the wait for the next one");
    Tap("Raft Wait Widget/Button");
    Choose("Raft Wait Widget/Button");
    WaitUntil("the next raft's boxes", [] { return WidgetManager::Instance().IsActive(RaftWidget::Id); });
    LeaveScreens();
    LogInAgain();
    EXPECT_EQ(TheRaft()->RaftState, ::RaftState::Anchored);
}

TEST_F(BoatsPlay, TheDrawbridgeRisesForTheRaftAfterThePlayerHasLeftIt) {
    const GridPos bridge{-55, -1}, beyond{-64, -1};
    StartGrown();
    Choose(TheDock());
    Tap(OnRaft("Button"));
    Choose(OnRaft("Confirm/Send"));
    auto leaf = GameManager->Scene->GetGround()->object->Find("Bridges/Drawbridge/Leaf1");
    StandAt(bridge);
    Moment("on the bridge");
    WaitUntil("the bridge is up", [=] { return leaf->Angles().x > 50; });
    EXPECT_GT(std::abs(Player()->currentPosition.x - float(bridge.gridX)), 6);
    Moment("the bridge is up");
    WaitUntil("the raft has passed", [=] { return leaf->Angles().x < 1; });
    Moment("it has passed");
    WaitUntil("the player may go where he likes", [] { return State() == UIState::Normal; });
    StandAt({-46, -1});
    Player()->MoveTo({float(beyond.gridX), 0, float(beyond.gridY)});
    WaitUntil("he has crossed the bridge", [=] { return Player()->currentPosition.x < float(beyond.gridX) + 1; });
}
