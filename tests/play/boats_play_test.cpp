// The dock with its rafts, and the dragon boats.
#include "characters/agents/nt_agent_helper.h"
#include "characters/npcs/npc_manager.h"
#include "characters/players/player_character.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "engine/animation/clip_player.h"
#include "engine/render/mesh_renderer.h"
#include "features/orders/dragon_boat/dragon_boat.h"
#include "features/orders/dragon_boat/dragon_boat_widget.h"
#include "features/orders/raft/raft_widget.h"
#include "play/audit.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/boat.h"
#include "protocol/craft.h"
#include "protocol/factory.h"
#include "protocol/list_search.h"
#include "protocol/mail.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/lock_storage.h"
#include "state/orders/boat_data.h"
#include "state/orders/raft_data.h"
#include "state/social/mail_boxes.h"
#include "state/town/building_data.h"
#include "state/town/town_data.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/widget_manager.h"
#include "world/cached_scene_objects.h"
#include "world/creatures/creature_manager.h"
#include "world/deliveries/delivery_dragon.h"
#include "world/deliveries/delivery_pot.h"
#include "world/deliveries/raft.h"
#include "world/grid/grid_system.h"
#include "world/scene/ground.h"

// Plays the raft dock and the dragon boats through their screens, and lists the state of both
// sides for an audit. The two audits record the client's copy and the service's under the same
// labels and keys, so a field added to one half needs its partner in the other. The tests prepare
// the service through Rules in the lambda given to StartAtLevel or StartGrown, act by tapping, and
// then read the client's data or the objects in the scene.
AUDIT(Rafts) {
    if (auto raft = DataManager::Instance().Raft.Get()) {
        // The client's State is matched with the service's RaftState. The client's own RaftState
        // is another enum, which tells what the raft does on the water, and is left out here.
        audit.AddClientValues(
            "raft", 1, raft->State, raft->WillOpenAt.ticks, raft->RaftOrderRefID, raft->Columns.size());
        for (auto& box : raft->Boxes)
            audit.AddClientValues("box of the raft", box->BoxNo, box->BoxState, box->HelpState, box->HelperId());
        audit.CheckUnlocked("the raft", raft);
    }
    if (auto raft = Rules::Town().Raft) {
        audit.AddServiceValues(
            "raft", 1, raft->RaftState, raft->WillOpenAt.ticks, raft->RaftOrderRef, raft->ColumnList.size());
        for (auto& box : raft->BoxList)
            audit.AddServiceValues("box of the raft", box->BoxNo, box->BoxState, box->HelpState, box->HelperId());
    }
}

AUDIT(DragonBoats) {
    for (auto& [ref, boat] : DataManager::Instance().Boats) {
        audit.AddClientValues("boat", ref, boat->BoatState.Get(), boat->RewardAt.ticks, boat->RewardList.size());
        // Box numbers start again in each boat, so the boat's number goes in front: box 3 of boat
        // 2 gets the key 23. The keys stay unique as long as box numbers are below 10.
        for (auto& box : boat->BoxList)
            audit.AddClientValues(
                "box of a boat", ref * 10 + box->BoxNo, box->ItemRef, box->BoxState, box->HelpState, box->HelperId);
    }
    for (auto& boat : Rules::Town().BoatList) {
        audit.AddServiceValues("boat", boat->BoatRef, boat->BoatState, boat->RewardAt.ticks, boat->RewardList.size());
        for (auto& box : boat->BoxList)
            audit.AddServiceValues("box of a boat", boat->BoatRef * 10 + box->BoxNo, box->ItemRef, box->BoxState,
                box->HelpState, box->HelperId);
    }
    audit.CheckUnlocked("the boats", LockStorage->Boat);
}

namespace {
class BoatsPlay : public PlayTest {
protected:
    static constexpr int DockLevel = 11;

    static Spot TheDock() { return Thing(IdentifierType::SlotBuilding); }
    static Ref<RaftData> TheRaft() { return Data().Raft; }
    static Spot OnRaft(const std::string& name) { return ("Raft Widget/" + name).c_str(); }
    // The object in the scene, as opposed to TheRaft(), which is the client's data. The two can
    // disagree for a while: the data already waits for the next raft when the old one still has to
    // row away.
    static Ptr<Raft> RaftOnWater() { return RaftFleet::OfTown()->Head(); }

    static Spot ThePot() { return Thing(IdentifierType::DeliveryPot); }
    static Spot OnBoat(int no, const std::string& name) {
        return ("DragonBoat Widget/BoatItem" + std::to_string(no) + "/" + name).c_str();
    }
    // Tests false until the client has a boat with this number, so a WaitUntil can poll it. Boat
    // numbers start at 1, while the lists of the widget and of the pot start at index 0.
    static Ref<BoatData> TheBoat(int no = 1) { return At(Data().Boats, no); }
    static void OwnGoodsForBoat(int no) {
        for (auto& box : Rules::Find(Rules::Town().BoatList, &Orvo::Boat::BoatRef, no)->BoxList)
            Rules::GainEvenIfFull(box->ItemRef, box->ItemCount);
    }

    // Fills the box whose menu is open, and compares the pay with what the menu has shown.
    void SupplyForPay(const std::string& screen) {
        // The list is copied before the box is filled, because the comparison below needs it when
        // the menu may be gone.
        const TItems pay = Spot((screen + "/Action/Reward").c_str()).Object()->Get<TItemGrid>()->items;
        EXPECT_FALSE(pay.empty());
        auto owned = [](TItem item) {
            return item.type == TItemType::Exp ? MyAvatar().Stat->Exp() : item.OwnedCount();
        };
        // Totals are noted per entry and compared by difference, so the player's earlier wealth
        // doesn't matter: with 100 coins before and a pay of 12, the total has to be 112. The
        // entries have to be of different kinds, as two entries of coins would each see the sum of
        // both.
        std::vector<int> before;
        for (auto& item : pay) before.push_back(owned(item));
        Choose((screen + "/Action/Supply").c_str());
        for (size_t i = 0; i < pay.size(); ++i)
            EXPECT_EQ(owned(pay[i]) - before[i], pay[i].count) << Name(pay[i].type) << " on the " << screen;
    }

    // Gives the player another raft. Its only line asks three times for 5 potatoes, and for 2 eggs.
    static void WantPotatoesAndEggs() {
        constexpr int repairedDock = 2010;
        using namespace Orvo;
        using namespace Rules;
        MyTown().SlotBuildingList.clear();
        Add(MyTown().SlotBuildingList, Make<SlotBuilding>(1, repairedDock, SlotBuildingState::Normal));
        auto raft = MyTown().Raft = Make<Orvo::Raft>(Orvo::RaftState::Playing, Now(), Now() + Days(1));
        raft->RaftOrderRef = 1;
        const std::pair<int, int> wanted[] = {{Potato, 5}, {Potato, 5}, {Potato, 5}, {Egg, 2}};
        // Column and box are made in step, and column is raised only after the box has its number:
        // the four passes make columns 1 to 4 and boxes 11 to 14. There is no second line, so
        // FullBoxes() covers the whole raft.
        for (int column = 1; auto [goods, count] : wanted) {
            Add(raft->ColumnList, Make<RaftColumn>(column, goods, count));
            Add(raft->BoxList, Make<RaftBox>(10 + column++, RaftBoxState::Opened));
        }
    }
    static constexpr int Potato = 20106, Egg = 20112;
    // Closed is the state of a box that has been filled; a box that still wants goods is Opened.
    static int FullBoxes() { return TheRaft()->CountBoxes(1, Orvo::RaftBoxState::Closed); }

    // Gives the player what these boxes ask for. Call this on the service.
    static void OwnGoodsFor(std::vector<int> boxNumbers) {
        // A box number holds the line in its tens and the column in its units. The boxes of a
        // column ask for the same goods, so 11 and 21 both lead to column 1, whose amount is then
        // given twice.
        for (int boxNo : boxNumbers) {
            auto column = Rules::Find(Rules::Town().Raft->ColumnList, &Orvo::RaftColumn::ColumnNo, int16_t(boxNo % 10));
            Rules::GainEvenIfFull(column->ItemRef, column->ItemCount);
        }
    }
};
}

TEST_F(BoatsPlay, TheDockIsRepairedAndItsFirstRaftRowsIn) {
    StartAtLevel(DockLevel, [] { Rules::Earn(Rules::Coin, 5000); });
    TeleportTo({-38, -24});
    CheckScreen("the broken dock");
    Tap(TheDock());
    Choose(ActionButtonID::BuildingRepair);
    CheckScreen("its repair");
    // The answer must still be on its way when the dock is tapped again 0.6 seconds later. If it
    // came at once, the missing button would only show that the repair has begun.
    service->Fail("SlotBuildingUpgradeReq", Fault::Parse("late:1*1"));
    Tap("Building Repair Widget/Repair");
    Play(0.6f);
    Tap(TheDock());
    EXPECT_FALSE(Spot(ActionButtonID::BuildingRepair).Object()) << "the repair has already been requested";
    WaitUntilCalm();
    CheckScreen("under repair");
    SkipTime(Minutes(11));
    Choose(TheDock());
    ASSERT_TRUE(TheRaft());
    // ::RaftState tells what the raft does on the water, such as Arriving, Anchored or Departing.
    // Orvo::RaftState, which the client keeps in State, tells whether a raft takes goods (Playing)
    // or the next one is awaited (Waiting).
    EXPECT_EQ(TheRaft()->RaftState, ::RaftState::Arriving);
    Play(28);
    CheckScreen("the raft arrives");
    WaitUntil("the raft is moored", [] { return TheRaft()->RaftState == ::RaftState::Anchored; });
    Play(2);
    CheckScreen("moored");
    Tap(Thing(IdentifierType::Npc, NPCManager::SailorID));
    WaitForText("How do you like my raft?");
    Play(2);
    EXPECT_TRUE(RaftOnWater()->object->GetInChildren<MeshRenderer>()->IsDrawn()) << "the sailor stands on it";
    auto finn = NPCManager::Instance().GetNPC(NPCManager::SailorID)->object;
    // For directions of length 1 the product is the cosine of the angle between them, so more than
    // 0.9 allows about 26 degrees to either side.
    EXPECT_GT(Dot(finn->Forward(), Normalized(Player()->object->WorldPosition() - finn->WorldPosition())), 0.9f)
        << "the sailor faces the player";
    LeaveScreens();
    Choose(RaftOnWater()->object); // opens the same screen as the dock
    WaitForText("Raft");
    EXPECT_NEAR(finn->Angles().y, 0, 1) << "the sailor looks ahead again";
    CheckScreen("its boxes");
    LeaveScreens();
}

TEST_F(BoatsPlay, ARaftIsFilledAndSentOffAndTheNextOneIsCalled) {
    StartGrown([] {
        constexpr int moreThanInStock = 8;
        // The amount has to be raised before OwnGoodsFor reads it. Column 2 then wants 8, and what
        // is given for box 22 is used up by that box, so box 12 in the same column finds too
        // little and needs a neighbour.
        Rules::Town().Raft->ColumnList[1]->ItemCount = moreThanInStock;
        OwnGoodsFor({11, 21, 22, 23});
    });
    const int coins = MyAvatar().Money->Coin();
    Choose(TheDock());
    for (auto [reward, name] : {std::pair("1/Reward2", "Raft points"), {"3/Reward1", "Invitation"}}) {
        Press(OnRaft(std::string("Child/Reward/") + reward));
        WaitForText(name);
        CheckScreen("what a reward is");
        Release();
    }
    Tap(OnRaft("11/Active"));
    CheckScreen("a box is chosen");
    Choose(OnRaft("Action/Supply"));
    EXPECT_EQ(TheRaft()->CountBoxes(1, Orvo::RaftBoxState::Closed), 1);
    EXPECT_GT(MyAvatar().Money->Coin(), coins);
    Choose(OnRaft("L2/Button-Now"));
    EXPECT_TRUE(TheRaft()->IsLineFull(2));
    CheckScreen("a line is full");
    WaitUntil("full boxes stand on the raft", [] { return RaftOnWater()->fullBoxes[1]->Active(); });

    Tap(OnRaft("12/Active"));
    Choose(OnRaft("Action/Help"));
    EXPECT_EQ(FindBy(TheRaft()->Boxes, &Orvo::RaftBox::BoxNo, 12)->HelpState, Orvo::RaftBoxHelpState::NeedHelp);
    Tap(OnRaft("12/Active"));
    // Box 12 waits for help but still takes the player's own goods. These are too few, so the
    // window about missing goods comes up, and the help that arrives has to close it again.
    Choose(OnRaft("Action/Supply"));
    WaitForText("Not Enough Goods");
    SkipTime(Minutes(11));
    WaitUntil("a neighbour has helped", [] { return FindBy(TheRaft()->Boxes, &Orvo::RaftBox::BoxNo, 12)->HelperId(); });
    EXPECT_FALSE(IsTextShown("Not Enough Goods")) << "the box is full";
    Choose(OnRaft("Button")); // the help has to be accepted first
    CheckScreen("somebody has helped");
    Choose(OnRaft("12/Closed"));
    EXPECT_EQ(TheRaft()->CountBoxes(1, Orvo::RaftBoxState::Closed), 2);
    Choose(OnRaft("12/Closed"));
    WaitForText("Profile");
    CheckScreen("the helper");
    Back();
    Choose(TheDock());

    Tap(OnRaft("Button"));
    CheckScreen("before it leaves");
    Choose(OnRaft("Confirm/Send"));
    // The two states part here: for the service the raft is gone and the next one is awaited,
    // while on the water the old one is only starting to leave.
    EXPECT_EQ(TheRaft()->State, Orvo::RaftState::Waiting);
    EXPECT_EQ(TheRaft()->RaftState, ::RaftState::Departing);
    auto raft = RaftFleet::OfTown()->Head();
    const float heading = raft->object->WorldAngles().y;
    WaitUntil("the raft is moving", [=] { return raft->GetState() == ::RaftState::Departing; });
    Play(0.1f);
    // WrapAngle is needed because headings jump at the full turn: from 359 to 2 degrees the plain
    // difference is -357, though the raft has turned by 3.
    EXPECT_LT(std::abs(WrapAngle(raft->object->WorldAngles().y - heading)), 10) << "it turns slowly, like a boat";
    Play(15);
    CheckScreen("it leaves");

    Choose(TheDock());
    CheckScreen("the wait for the next one");
    Tap("Raft Wait Widget/Button");
    Choose("Raft Wait Widget/Button");
    // The next raft's boxes can be seen before the raft itself, so the screen comes first and the
    // mooring may take up to 150 seconds more.
    WaitUntil("the next raft's boxes are shown", [] { return WidgetManager::Instance().IsActive(RaftWidget::Id); });
    LeaveScreens();
    CheckScreen("the last one is still on its way");
    WaitUntil("the next raft is moored", [] { return TheRaft()->RaftState == ::RaftState::Anchored; }, /*seconds=*/150);
    CheckScreen("the next one has come");
    LogInAgain();
    EXPECT_EQ(TheRaft()->RaftState, ::RaftState::Anchored);
}

TEST_F(BoatsPlay, TheNextRaftAnnouncesWhatItsUnlockedBoxesAskFor) {
    StartAtLevel(DockLevel, [] {
        WantPotatoesAndEggs();
        auto& raft = *Rules::Town().Raft;
        raft.RaftState = Orvo::RaftState::Waiting;
        raft.WillOpenAt = Rules::Now() + Hours(1);
        raft.BoxList.clear();
        // Boxes 11 and 21 share column 1 and box 14 is in column 4, so potatoes count twice and
        // eggs once: 5 + 5 and 2. Columns 2 and 3 want potatoes as well but have no box here;
        // counting them too would give 20.
        for (int unlocked : {11, 21, 14}) Rules::Add(raft.BoxList, Rules::Make<Orvo::RaftBox>(unlocked));
    });
    Choose(TheDock());
    CheckScreen("the goods for the next raft");
    const TItems announced = Spot("Raft Wait Widget/Container").Object()->Get<TItemGrid>()->items;
    ASSERT_EQ(announced.size(), 2u);
    EXPECT_EQ(announced[0].count, 5 + 5) << "potatoes";
    EXPECT_EQ(announced[1].count, 2) << "eggs";
    LeaveScreens();
}

TEST_F(BoatsPlay, TheDrawbridgeRisesForTheRaftAfterThePlayerHasLeftIt) {
    const GridPos bridge{-55, -1}, beyond{-64, -1};
    StartGrown();
    Choose(TheDock());
    Tap(OnRaft("Button"));
    Choose(OnRaft("Confirm/Send"));
    auto leaf = GameManager->Scene->GetGround()->object->Find("Bridges/Drawbridge/Leaf1");
    TeleportTo(bridge);
    constexpr int32_t wiz = 2001;
    // A villager is put one cell from the player, so the bridge has to be cleared of both before
    // it rises.
    NTAgentHelper::SetPosition(NTAgentHelper::GetAgent(wiz), {-54, -1});
    CheckScreen("on the bridge");
    WaitUntil("the bridge is up", [=] { return leaf->Angles().x > 50; });
    EXPECT_GT(std::abs(Player()->currentPosition.x - float(bridge.gridX)), 6);
    EXPECT_GT(std::abs(NTAgentHelper::GetNpc(wiz)->currentPosition.x - float(bridge.gridX)), 4);
    auto isOpenToWalkers = [=] { return GridSystem::Instance().GetGrid(/*outdoor=*/true, bridge)->IsWalkable(); };
    EXPECT_FALSE(isOpenToWalkers());
    CheckScreen("the bridge is up");
    WaitUntil("the raft has passed", [=] { return leaf->Angles().x < 1; });
    CheckScreen("it has passed");
    WaitUntil("the player may move freely", [] { return State() == UIState::Normal; });
    WaitUntil("it can be crossed", isOpenToWalkers, /*seconds=*/2);
    TeleportTo({-46, -1});
    Player()->MoveTo({float(beyond.gridX), 0, float(beyond.gridY)});
    // The walk goes from x = -46 towards -64, so having crossed means a smaller x. One cell is
    // left as slack, which puts the limit at -63.
    WaitUntil("the bridge has been crossed", [=] { return Player()->currentPosition.x < float(beyond.gridX) + 1; });
}

TEST_F(BoatsPlay, TheFirstDragonComesByItselfAndTheSecondBoatIsBuilt) {
    constexpr int levelOfSecond = 15, price = 3000;
    StartAtLevel(levelOfSecond, [] { Rules::Earn(Rules::Coin, price); });
    WaitUntil("the first boat is there", [] { return TheBoat(); });
    const int coins = MyAvatar().Money->Coin();
    TeleportTo({-9, -1});
    CheckScreen("the pot");
    Choose(ThePot());
    CheckScreen("one boat, and one to build");
    Tap(OnBoat(2, "Button-Build"));
    // Index 1 in the widget's list is boat 2. The wait catches it while it moves; its data and the
    // price are checked 4 seconds later.
    WaitUntil("the second boat sails in",
        [] { return WidgetManager::Instance().Get<DragonBoatWidget>()->dragonBoatList[1]->IsMoveEffect(); });
    Play(4);
    EXPECT_TRUE(TheBoat(2));
    EXPECT_EQ(MyAvatar().Money->Coin(), coins - price);
    CheckScreen("two boats");
    LeaveScreens();
}

TEST_F(BoatsPlay, ADragonCarriesTheGoodsAwayAndBringsMaterials) {
    StartGrown([] { OwnGoodsForBoat(1); });
    TeleportTo({-9, -1});
    Choose(ThePot());
    Tap(OnBoat(1, "ItemGrid/1/Item/Active"));
    CheckScreen("a box of the boat");
    SupplyForPay("DragonBoat Widget");
    EXPECT_EQ(TheBoat()->BoxList[0]->BoxState, Orvo::BoatBoxState::Closed);
    Tap(OnBoat(1, "ItemGrid/2/Item/Active"));
    Choose("DragonBoat Widget/Action/Help");
    Tap(OnBoat(1, "ItemGrid/2/Item/Active")); // this menu closes when the box is full
    SkipTime(Minutes(11));
    WaitUntil("a neighbour has helped", [] { return TheBoat()->BoxList[1]->HelperId != 0; });
    // As with the raft, a tap on the box that a neighbour has filled accepts the help. The
    // remaining boxes are loaded after that.
    Choose(OnBoat(1, "ItemGrid/2/Item/Closed"));
    EXPECT_EQ(TheBoat()->BoxList[1]->BoxState, Orvo::BoatBoxState::Closed);
    Tap(OnBoat(1, "Button-Now"));
    Play(1);
    EXPECT_EQ(TheBoat()->BoatState.Get(), Orvo::BoatState::SupplyDone);
    Back();
    Play(1.8f);
    CheckScreen("the dragon flies off");
    Choose(ThePot());
    CheckScreen("it is away");
    Tap("DragonBoat Widget/Info");
    CheckScreen("what the boats bring");
    Back();
    LeaveScreens();
    Choose(ThePot());
    Tap(OnBoat(1, "Button-Skip"));
    Choose(OnBoat(1, "Button-Skip"));
    Play(4);
    CheckScreen("it is back");
    EXPECT_TRUE(ThePot().Object()->Get<DeliveryPot>()->dragons[0]->anim->object->Active()) << "in the town, too";
    auto reward = TheBoat()->RewardList[0];
    const int before = MyAvatar().GetStuffCount(reward->ItemRef);
    Choose(OnBoat(1, "Button-Reward"));
    Play(7);
    EXPECT_GT(MyAvatar().GetStuffCount(reward->ItemRef), before);
    EXPECT_EQ(TheBoat()->BoatState.Get(), Orvo::BoatState::Supplying);
    // A box has to be filled before the switch, or no goods would be at stake and there would be
    // no reason to ask.
    Tap(OnBoat(1, "ItemGrid/1/Item/Active"));
    Choose("DragonBoat Widget/Action/Help");
    SkipTime(Minutes(11));
    WaitUntil("a neighbour has helped", [] { return TheBoat()->BoxList[0]->HelperId != 0; });
    auto firstGoods = TheBoat()->BoxList;
    Tap(OnBoat(1, "Button-Switch"));
    Choose(OnBoat(1, "Button-Switch"));
    EXPECT_EQ(TheBoat()->BoxList, firstGoods) << "asks first, because the player's goods would be lost";
    Choose("Question Widget/Yes");
    EXPECT_NE(TheBoat()->BoxList, firstGoods);
    Play(4);
    LeaveScreens();
    LogInAgain();
}

TEST_F(BoatsPlay, ThePlayerHelpsANeighbourWithTheRaftAndTheBoats) {
    constexpr int64_t mei = Rules::Neighbours[2];
    StartGrown([] {
        constexpr int plenty = 30;
        for (auto [id, goods] : Table<Blueprint::Stuff>())
            if (goods->RaftOrder) Rules::GainEvenIfFull(id, plenty);
    });
    // Changes the client's level just for the tap, to show that the feature opens at exactly its
    // first level. std::exchange returns the old level, which is put back at once so that later
    // steps aren't affected; the service isn't told.
    auto chooseAtLevel = [this](int firstLevel, Spot spot) {
        const int level = std::exchange(MyAvatar().Level, firstLevel);
        Choose(spot);
        MyAvatar().Level = level;
    };
    Visit(mei);
    chooseAtLevel(RaftData::RequiredLevel(), "ICON_3D_ExclamationMarkA01");
    CheckScreen("a neighbour's raft");
    // The refusal hits one request only: the second attempt at box 11 goes through. Hearts are
    // noted before either attempt, because a refused box must not pay.
    service->Fail("RaftBoxSupplyHelpReq", Fault::Parse("AlreadyHelpedBox*1"));
    const int hearts = MyAvatar().Money->Heart();
    Tap(OnRaft("11/Active"));
    EXPECT_FALSE(Spot(OnRaft("Action/ShortCut")).Object()) << "the player can't produce anything here";
    Choose(OnRaft("Action/Supply"));
    WaitForText("Somebody has filled this box already.");
    EXPECT_EQ(MyAvatar().Money->Heart(), hearts);
    Tap(OnRaft("11/Active"));
    SupplyForPay("Raft Widget");
    EXPECT_TRUE(FindBy(TheRaft()->Boxes, &Orvo::RaftBox::BoxNo, 11)->HelperId());
    EXPECT_GT(MyAvatar().Money->Heart(), hearts);
    LeaveScreens();
    chooseAtLevel(BoatData::RequiredLevel(), ThePot());
    CheckScreen("a neighbour's boats");
    EXPECT_TRUE(Spot(OnBoat(1, "ItemGrid/1/Item/Active/Enough")).Object());
    EXPECT_FALSE(Spot(OnBoat(1, "ItemGrid/2/Item/Active/Enough")).Object()) << "the player wasn't asked for them";
    // Each round sets its own fault right before the request it is meant for. Box 1 stays open
    // after both refusals, so it can still be filled below.
    for (auto [refusal, text] : {std::pair("BadBoxState*1", "Somebody has filled this box already."),
             {"OverflowNeedHelpCount*1", "You have helped with enough boxes for now."}}) {
        service->Fail("BoatBoxSupplyHelpReq", Fault::Parse(refusal));
        Tap(OnBoat(1, "ItemGrid/1/Item/Active"));
        Choose("DragonBoat Widget/Action/Supply");
        WaitForText(text);
    }
    Tap(OnBoat(1, "ItemGrid/1/Item/Active"));
    SupplyForPay("DragonBoat Widget");
    EXPECT_EQ(TheBoat()->BoxList[0]->HelperId, player);
    Choose(OnBoat(1, "ItemGrid/2/Item/Active"));
    WaitForText("No help is needed with this box.");
    LeaveScreens();
    int closed = 0;
    service->faultFor = [&](const RecordType& request) {
        // std::string makes this compare the characters even if name is a plain C string. The
        // result adds 0 or 1, and the empty Fault lets the request pass.
        closed += request.name == std::string("Orvo.RaftCloseReq");
        return Fault();
    };
    SkipTime(Hours(25));
    Play(3);
    EXPECT_EQ(closed, 0) << "only the owner's game may send the raft off";
    Visit(player);
}

TEST_F(BoatsPlay, LoadsOnlyGoodsInStockAndAsksBeforeTakingTheLastSeeds) {
    StartAtLevel(DockLevel, [] {
        WantPotatoesAndEggs();
        // Brings the stock to exactly 7 whatever the player starts with, provided that is no more
        // than 7. One box of 5 can be filled, and the 2 left over are too few for another.
        Rules::GainEvenIfFull(Potato, 7 - Rules::OwnedCount(Rules::Stock::Stuff, Potato));
        Rules::GainEvenIfFull(Egg, 2);
        // Paying the whole balance leaves 0 crystals, so that the attempt to buy the missing goods
        // further down leads to the shop.
        Rules::Pay(Rules::Crystal, Rules::Me().AvatarMoney->Crystal);
    });
    Choose(TheDock());
    Choose(OnRaft("L1/Button-Now"));
    EXPECT_EQ(FullBoxes(), 2) << "the first potatoes, and the eggs";
    EXPECT_FALSE(IsTextShown("Load all"));

    // The 2 potatoes left and these 3 make 5, just enough for one box with nothing left to sow, so
    // the client has to ask. The login brings the new stock to the client.
    RunOnService([] { Rules::GainEvenIfFull(Potato, 3); });
    LogInAgain();
    Choose(TheDock());
    Choose(OnRaft("L1/Button-Now"));
    CheckScreen("the last potatoes");
    Choose("Crop Seed Confirm Widget/No"); // also for the other box
    EXPECT_EQ(FullBoxes(), 2);
    Choose(OnRaft("L1/Button-Now"));
    Choose("Crop Seed Confirm Widget/Yes");
    EXPECT_EQ(FullBoxes(), 3);

    Tap(OnRaft("13/Active"));
    Choose(OnRaft("Action/Supply"));
    EXPECT_TRUE(IsTextShown("Not Enough Goods"));
    Choose("CrystalPayment Widget/Buttons/Count"); // without crystals
    CheckScreen("the shop is in front");
    Choose("Multi Shop Widget/Close");
    SkipTime(Days(1));
    EXPECT_FALSE(IsTextShown("Not Enough Goods")) << "the raft has left";
}

TEST_F(BoatsPlay, RaftsLeaveAndArriveByThemselvesAndRetryAfterARefusal) {
    StartGrown([] {
        for (auto& box : Rules::MyTown().Raft->BoxList) box->BoxState = Orvo::RaftBoxState::Closed;
    });
    const size_t mails = MyAvatar().MailBox->Items.size();
    std::map<std::string, int> asked;
    // Counts the requests by name and returns an empty Fault, so it refuses nothing. A name that
    // was not requested reads as 0, since the map adds missing keys with that value.
    service->faultFor = [&](const RecordType& request) {
        ++asked[request.name];
        return Fault();
    };
    SkipTime(Hours(30) + Minutes(10));
    WaitUntil("the raft leaves", [] { return TheRaft()->State == Orvo::RaftState::Waiting; });
    Play(5);
    EXPECT_EQ(asked["Orvo.RaftCloseReq"], 1);
    EXPECT_EQ(MyAvatar().MailBox->Items.size(), mails + 1) << "the reward for its lines";
    service->Fail("RaftOpenReq", Fault::Parse("BadRaftState*1"));
    // After these 21 minutes the request to open is refused, and ten seconds later the raft is
    // still awaited. One more minute is enough for the client to try again.
    SkipTime(Minutes(21));
    Play(10);
    EXPECT_EQ(TheRaft()->State, Orvo::RaftState::Waiting);
    SkipTime(Minutes(1));
    WaitUntil("the next raft arrives", [] { return TheRaft()->RaftState == ::RaftState::Arriving; });
    Play(5);
    // A request refused through Fail doesn't reach the counter, so the one seen here is the second
    // attempt.
    EXPECT_EQ(asked["Orvo.RaftOpenReq"], 1) << "without the refused request";
}

TEST_F(BoatsPlay, TheNextRaftArrivesSoonAfterAnAbsenceOfDays) {
    StartGrown();
    SkipTime(Days(2));
    LogInAgain();
    LeaveScreens();
    constexpr float soon = 40; // seconds; by then, the old raft has left
    Play(soon);
    EXPECT_EQ(TheRaft()->State, Orvo::RaftState::Playing);
    // Playing alone could also be true of the raft from two days ago; a closing time in the future
    // shows that it is a new one.
    EXPECT_GT(TheRaft()->WillCloseAt, ServerClock->Now());
}

TEST_F(BoatsPlay, ARaftWaitsWhileThePlayerFishesOnTheBridge) {
    const GridPos bridge{-55, -1}, water{-56, 7};
    StartGrown();
    Choose(TheDock());
    Tap(OnRaft("Button"));
    Choose(OnRaft("Confirm/Send"));
    TeleportTo(bridge);
    Tap(water);
    WaitUntil("the player is fishing", [] { return WidgetManager::Instance().IsActive("Fishing Rod Widget"); });
    // A minute is enough for the raft to reach the bridge and stop. Its position is noted only
    // then, and the next 5 seconds may move it by less than half a unit.
    Play(60);
    const Vec3 waits = RaftOnWater()->object->WorldPosition();
    CheckScreen("the raft waits");
    Play(5);
    EXPECT_LT(Length(RaftOnWater()->object->WorldPosition() - waits), 0.5f);
    Back();
    Play(15);
    EXPECT_GT(Length(RaftOnWater()->object->WorldPosition() - waits), 10);
    EXPECT_GT(std::abs(Player()->currentPosition.x - float(bridge.gridX)), 6);
    EXPECT_EQ(State(), UIState::Normal);
}

TEST_F(BoatsPlay, ARaftWaitsForAVillagerWhoTalksOnTheBridge) {
    constexpr int32_t daniel = 6033;
    const Vec2 endOfBridge{-50, -1};
    StartGrown();
    Choose(TheDock());
    Tap(OnRaft("Button"));
    Choose(OnRaft("Confirm/Send"));
    NTAgentHelper::SetPosition(NTAgentHelper::GetAgent(daniel), endOfBridge);
    // The player stands off the bridge, so only the villager holds the raft up, and clearing the
    // bridge must not move the player.
    TeleportTo({-46, -1});
    Tap(Thing(IdentifierType::Npc, daniel));
    Tap(ActionButtonID::Talk);
    WaitFor(UIState::Dialog);
    Play(60);
    CheckScreen("the raft waits");
    auto isThere = [=] { return Length(NTAgentHelper::GetNpc(daniel)->currentPosition - endOfBridge) < 0.1f; };
    EXPECT_TRUE(isThere());
    const Vec2 place = Player()->currentPosition;
    for (auto step : {"Frame", "0_Yes", "Frame"}) Choose(("Dialog Widget/" + std::string(step)).c_str());
    WaitUntil("the villager has left the bridge", [=] { return !isThere(); }, /*seconds=*/5);
    Play(2);
    CheckScreen("the raft passes");
    EXPECT_EQ(Player()->currentPosition, place);
}

TEST_F(BoatsPlay, ABoatWaitsWithItsRewardsUntilTheBarnHasRoom) {
    StartGrown([] {
        auto boat = Rules::Find(Rules::MyTown().BoatList, &Orvo::Boat::BoatRef, 1);
        boat->BoatState = Orvo::BoatState::SupplyDone;
        boat->RewardAt = Rules::JustNow();
        Rules::Add(boat->RewardList, Rules::Make<Orvo::RewardItem>(Egg, 1));
        // Fills the barn past its limit, which this way of gaining allows. The reward is due
        // already but can't be taken, so the boat has to keep it.
        Rules::GainEvenIfFull(Egg, 2000);
    });
    Choose(ThePot());
    Choose(OnBoat(1, "Button-Reward"));
    CheckScreen("the barn is full");
    EXPECT_TRUE(TheBoat()->HasReturned());
    LeaveScreens();
}

TEST_F(BoatsPlay, ABeginnerSeesFromWhichLevelGoodsCanBeShipped) {
    // Level 5 is below both limits, so the taps only show the level that is needed: 11 for the
    // dock and 12 for the boats.
    StartAtLevel(5);
    TeleportTo({-38, -24});
    Tap(TheDock());
    WaitForText("11");
    CheckScreen("the dock of a beginner");
    Back();
    TeleportTo({-9, -1});
    Tap(ThePot());
    WaitForText("12");
    CheckScreen("the pot of a beginner");
    Back();
}

TEST_F(BoatsPlay, OffersCoinsIfThePlayerCannotPayForTheRepair) {
    StartAtLevel(DockLevel, [] { Rules::Me().AvatarMoney->Coin = 10; });
    Tap(TheDock());
    Choose(ActionButtonID::BuildingRepair);
    Choose("Building Repair Widget/Repair");
    CheckScreen("too few coins");
    LeaveScreens();
    // Dummy marks the dock as it was before a repair, so this shows that none was bought.
    EXPECT_TRUE(Data().GetBuilding<SlotBuildingData>()->BuildingRef->Dummy);
}

TEST_F(BoatsPlay, TheDragonLandsJustWhenItsRewardIsDue) {
    constexpr double away = 60, landing = 6;
    StartGrown([] {
        auto boat = Rules::Find(Rules::MyTown().BoatList, &Orvo::Boat::BoatRef, 1);
        for (auto& box : boat->BoxList) box->BoxState = Orvo::BoatBoxState::Closed;
        boat->BoatState = Orvo::BoatState::SupplyDone;
        boat->RewardAt = Rules::Now() + Seconds(away);
        Rules::Add(boat->RewardList, Rules::Make<Orvo::RewardItem>(Egg, 1));
    });
    auto pot = GameManager->Scene->GetGround()->deliveryPot->Get<DeliveryPot>();
    auto dragon = pot->dragons[0];
    auto left = [] { return (TheBoat()->RewardAt - ServerClock->Now()).Seconds(); };
    Visit(Rules::Neighbours[2]); // all towns use the same objects
    EXPECT_TRUE(dragon->anim->IsPlaying("idle01")) << "the neighbour's dragon is at home";
    Visit(player);
    const size_t creatures = CreatureManager::Instance().Ctrls.size();
    EXPECT_EQ(dragon->State(), DeliveryDragon::DragonState::Hidden);
    EXPECT_FALSE(dragon->anim->object->Active());
    TeleportTo({-9, -1});
    // In the state End the dragon is landing. That begins about 6 seconds before the reward is
    // due, so that the dragon sits when the time is up.
    WaitUntil("the dragon arrives", [=] { return dragon->State() == DeliveryDragon::DragonState::End; });
    EXPECT_NEAR(left(), landing, 1.5);
    Play(3);
    CheckScreen("the dragon lands");
    EXPECT_EQ(CreatureManager::Instance().Ctrls.size(), creatures + 1) << "the lemur on the dragon's back";
    WaitUntil("the dragon sits", [=] { return dragon->State() == DeliveryDragon::DragonState::Idle; });
    EXPECT_NEAR(left(), 0, 1.5);
    EXPECT_EQ(CreatureManager::Instance().Ctrls.size(), creatures);

    // Sends the dragon off again for 20 seconds by changing the client's data alone. The old time
    // is kept, because the audit lists RewardAt for both sides and the two have to agree again at
    // the end.
    const DateTime due = std::exchange(TheBoat()->RewardAt, ServerClock->Now() + Seconds(20));
    TheBoat()->DepartAt = ServerClock->Now();
    pot->SetDragonLeave(1);
    Play(9);
    pot->SetDragonLeave(2); // another one leaves while it takes off
    Play(0.5f);
    EXPECT_TRUE(dragon->anim->object->Active());
    EXPECT_LT(Length(dragon->seat->WorldPosition() - pot->object->WorldPosition()), 7) << "it circles in view";
    WaitUntil("the dragon returns", [=] { return dragon->State() == DeliveryDragon::DragonState::End; });
    TheBoat()->RewardAt = due;
    // The way through the house leaves the town and comes back, which has to put the dragon in its
    // place although its last landing was cut short.
    Enter(Thing(IdentifierType::House));
    Choose(Thing(IdentifierType::Warp));
    EXPECT_TRUE(dragon->anim->IsPlaying("idle01")) << "it sits beside the pot again";
}
