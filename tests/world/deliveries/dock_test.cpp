/*
 * Tests the pier, the tip that invites the player to it, and the raft that calls there. Server
 * records are turned into game data by the same jobs for each change, after which frames run and
 * the shown objects are inspected. The fixture makes the town the player's own and puts up a pier
 * with a broken and a whole model. Stock and raft state together decide about the tip, so its test
 * changes one of them at a time.
 */
#include "built_town_test.h"
#include "characters/dialogs/talk/talk.h"
#include "characters/npcs/npc_manager.h"
#include "core/jobs/job_helper.h"
#include "engine/animation/clip_player.h"
#include "jobs/orders/raft_jobs.h"
#include "jobs/town/building_jobs.h"
#include "jobs/town/town_bag_jobs.h"
#include "protocol/boat.h"
#include "protocol/craft.h"
#include "protocol/dweller.h"
#include "state/avatar/storage_data.h"
#include "state/orders/raft_data.h"
#include "state/town/building_data.h"
#include "world/deliveries/dock.h"
#include "world/deliveries/raft.h"
#include "world/effects/level_lock.h"
#include "world/effects/tip_icon_manager.h"
#include "world/scene/ground.h"

namespace {
struct DockTest : BuiltTownTest {
    static constexpr int32_t Egg = 20112;
    Ptr<Dock> dock;

    DockTest() {
        // Row 5 is the dummy that stands for the unrepaired pier. Row 6 differs in its number and
        // in lacking that flag, and is the building which Change refers to.
        for (int row : {5, 6})
            AddRow<Blueprint::SlotBuilding>(
                row, "'Type':'Dock','Exterior':'Laboratory','Area':{'Width':5,'Height':5},'TownID':1,'LevLimit':11,"
                     "'Position':{'X':-30,'Y':30}" +
                         std::string(row == 5 ? ",'Dummy':true" : ""));
        me->HomeTownID = data.Town->ID;
        auto pier = Instantiate(ParseTemplate("Pier @Dock broken=Broken unbroken=Whole\n  Broken\n  Whole"));
        scene.GetGround()->dock = pier;
        dock = pier->Get<Dock>();
        RunFrames(3);
    }
    // Exactly one of the two models has to be shown, which is checked at each query.
    bool IsBroken() const {
        EXPECT_NE(dock->broken->Active(), dock->unbroken->Active());
        return dock->broken->Active();
    }
    static void Change(const std::string& state) {
        JobHelper::Run(Jobs::ApplySlotBuildingChange(MakeRecords<Orvo::SlotBuildingChangeBase>(
            {"'SlotBuildingChangeState':{'SlotBuildingNo':1,'SlotBuildingRef':6,'State':'" + state + "'}"})));
    }
    // The tip is brought up to date while frames run, so a few pass before it is read.
    bool Invites() {
        RunFrames(3);
        return TipIconManager::Instance().Tips.at(Blueprint::TipIconType::SlotBuilding).Active;
    }
    // The item is put straight into the store, so the change has to be announced by hand.
    void HoldEggs(int count) {
        auto eggs = New<StorageStuffItemData>();
        eggs->SetCount(count);
        me->Stuff->Items[Egg] = eggs;
        me->Stuff->ChangedAt.SetAndNotify({});
    }
    static void ChangeRaft(const std::string& change) {
        JobHelper::Run(Jobs::ApplyRaftChange(MakeRecords<Orvo::RaftChangeBase>({change})));
    }
    // The column asks for 3 of item 20112, the value of Egg, so 3 eggs fill box 21 and 2 do not.
    static std::string Raft(const std::string& state) {
        return "'RaftChangeAdd':{'NewRaft':{'RaftState':'" + state + "','WillCloseAt':'2026-01-03 12:00:00'," +
               "'ColumnList':[{'ColumnNo':1,'ItemRef':20112,'ItemCount':3}],'BoxList':[{'BoxNo':21}]}}";
    }
};
}

TEST_F(DockTest, ThePierIsBrokenUntilItsRepairIsComplete) {
    Jobs::SetSlotBuildingData(
        MakeRecords<Orvo::SlotBuilding>({"'SlotBuildingNo':1,'SlotBuildingRef':5,'State':'Normal'"}));
    // The building's state is Normal, yet its dummy row keeps the pier broken.
    Jobs::ApplySlotBuilding();
    EXPECT_TRUE(IsBroken());
    Change("WaitForBuild");
    EXPECT_TRUE(IsBroken());
    // Neither refreshing the dock nor applying the data again may show the whole pier before the
    // state is Normal.
    dock->UpdateDockState(false);
    Jobs::ApplySlotBuilding(); // as happens when the player returns meanwhile
    EXPECT_TRUE(IsBroken());
    Change("Normal");
    EXPECT_FALSE(IsBroken());
    EXPECT_EQ(data.GetBuilding<SlotBuildingData>()->BuildingRef->ID, 6);
}

TEST_F(DockTest, ATipAppearsWhileTheGoodsForABoxAreInStore) {
    HoldEggs(3);
    EXPECT_FALSE(Invites());
    ChangeRaft(Raft("Playing"));
    EXPECT_TRUE(Invites());
    HoldEggs(2);
    EXPECT_FALSE(Invites());
    HoldEggs(3);
    EXPECT_TRUE(Invites());
    // Three eggs are in store, so it is the raft's state alone that removes the tip.
    ChangeRaft(Raft("Waiting"));
    EXPECT_FALSE(Invites()) << "the next raft counts, too";
    ChangeRaft("'RaftChangeState':{'RaftState':'Playing','WillCloseAt':'2026-01-03 12:00:00'}");
    EXPECT_TRUE(Invites());
    ChangeRaft("'RaftChangeBoxState':{'BoxNo':21,'HelperInfo':{'AvatarID':43}}");
    // With an empty store, the helper's entry for box 21 is what keeps the tip on.
    HoldEggs(0);
    EXPECT_TRUE(Invites()) << "help must be accepted";
    ChangeRaft("'RaftChangeBoxState':{'BoxNo':21,'BoxState':'Closed'}");
    EXPECT_FALSE(Invites());
}

TEST_F(DockTest, TheRaftIsUpdatedEvenAfterAnError) {
    BecomeVisitor();
    auto fleet = RaftFleet::OfTown();
    GameManager->SetCurrentTownScenePhase(TownScenePhase::Loaded);
    // A null raft makes the update fail, which must not end the updates that follow.
    fleet->rafts.push_back(nullptr);
    ChangeRaft(Raft("Playing"));
    Run(2);
    EXPECT_FALSE(TakeErrors().empty());
    fleet->rafts.pop_back();
    // Set directly, without a job, so the raft follows only if the fleet is still being updated.
    data.Raft.Get()->RaftState = ::RaftState::Anchored;
    Run(2);
    EXPECT_EQ(fleet->Head()->GetState(), ::RaftState::Anchored);
}

TEST_F(DockTest, TheRowerHoldsTheRaftsOar) {
    // The sailor's row has to be in the table before the slots are initialised.
    AddRow<Blueprint::Npc>(NPCManager::SailorID, "'Active':true,'Gender':1,'BoneName':'human','AnimSets':['human']");
    NPCManager::Instance().InitializeDataSlots();
    auto raft = RaftFleet::OfTown()->Head();
    auto farthestHand = [&] {
        constexpr Vec3 palm{0, -0.185f, 0}; // relative to the forearm
        auto oar = raft->oarAnim->object->Find("Oar");
        float farthest = 0;
        for (auto side : {"R", "L"}) {
            auto arm = GOHelper::FindChild(raft->sailorPos, std::string("Bip001 ") + side + " Forearm");
            // In the oar's own space, leaving out y gives the distance from the shaft, so a hand
            // may lie anywhere along it.
            Vec3 hand = oar->ToLocal(arm->ToWorld(palm));
            farthest = std::max(farthest, Length({hand.x, 0, hand.z})); // the oar points along its own y axis
        }
        return farthest;
    };
    using enum ::RaftState;
    // Arriving comes twice, the second time after None, to cover a raft that is used again.
    for (auto state : {Arriving, Anchored, Departing, None, Arriving}) {
        raft->SetState(state);
        Run(0.5f);
        // The rower must have hold of the oar again after a talk was opened and closed.
        for (auto talk : {E_WIDGET_EVENT::NPC_DIALOG_OPEN, E_WIDGET_EVENT::NPC_DIALOG_CLOSE}) {
            WorldEventManager::Instance().SendEvent(talk, {raft->sailorPos->GetInChildren<Talk>()});
            WorldEventManager::Instance().FlushEvents();
        }
        // Checks the grip 17 times, 0.1 seconds apart, while the raft is under way; in the other
        // states the loop ends at once.
        for (int tenths = 0; tenths < 17 && (state == Arriving || state == Departing); ++tenths, Run(0.1f))
            EXPECT_LT(farthestHand(), 0.08f) << Name(state) << " after " << tenths;
    }
}
