/*
 * Runs textual raft changes through Jobs::ApplyRaftChange and compares the shared raft in
 * data.Raft with what the player should see. The visible state can lag behind the announced one,
 * because an old raft has to leave before the next one arrives. Each test builds on the raft that
 * its earlier steps left, so the order of the After calls matters.
 */
#include "core/jobs/job_helper.h"
#include "jobs/orders/raft_jobs.h"
#include "protocol/boat.h"
#include "state/orders/raft_data.h"
#include "state/town_test.h"

class RaftJobsTest : public TownTest {
protected:
    ::RaftState After(const Texts& changes) { // applies the changes and returns the state of the visible raft
        JobHelper::Run(Jobs::ApplyRaftChange(MakeRecords<Orvo::RaftChangeBase>(changes)));
        auto raft = data.Raft.Get();
        return raft ? raft->RaftState : ::RaftState::None;
    }
    static constexpr char Opens[] = "'RaftChangeState':{'RaftState':'Playing','WillCloseAt':'2026-01-03 12:00:00'}";
    static constexpr char Closes[] = "'RaftChangeState':{'RaftState':'Waiting','WillOpenAt':'2026-01-03 12:30:00'}";
};

TEST_F(RaftJobsTest, ARaftArrivesMoorsAndLeavesWhenTheNextOneIsAnnounced) {
    using enum ::RaftState;
    EXPECT_EQ(After({Closes, "'RaftChangeBoxState':{'BoxNo':11}", "'RaftChangeAdd':{}"}), None) << "there is no raft";
    EXPECT_EQ(After({"'RaftChangeAdd':{'NewRaft':{'RaftState':'Playing','RaftOrderRef':1}}"}), Arriving);
    EXPECT_EQ(After({"'RaftChangeAdd':{'NewRaft':{'RaftState':'Waiting','RaftOrderRef':2}}"}), Departing);
    EXPECT_EQ(data.Raft.Get()->RaftOrderRefID, 2);
    EXPECT_EQ(After({Opens}), Departing) << "the last raft is still in sight";
    EXPECT_EQ(data.Raft.Get()->WillCloseAt, noon + Days(1));
    // Opens has made the waiting raft a playing one while Departing was still shown, so the end of
    // the departure leads to Arriving.
    data.Raft.Get()->SetNextRaftState(Departing); // it has left
    EXPECT_EQ(data.Raft.Get()->RaftState, Arriving);
    data.Raft.Get()->RaftState = Anchored;
    EXPECT_EQ(After({Closes}), Departing);
    // Announcing Waiting again while the raft departs takes it away at once instead of starting
    // another departure.
    EXPECT_EQ(After({Closes}), None);
}

TEST_F(RaftJobsTest, AChangedBoxIsUpdatedAndSubscribersAreNotified) {
    After({"'RaftChangeAdd':{'NewRaft':{'RaftState':'Playing','WillCloseAt':'2026-01-02 13:00:00',"
           "'BoxList':[{'BoxNo':11},{'BoxNo':12}]}}"});
    auto raft = data.Raft.Get();
    int told = 0;
    Bag watching;
    raft->ChangedAt.Changes().Subscribe(&watching, [&](auto&) { ++told; });
    EXPECT_FALSE(raft->WantsHelpOf(*me));
    After({"'RaftChangeBoxState':{'BoxNo':12,'HelpState':'NeedHelp'}", "'RaftChangeBoxState':{'BoxNo':39}"});
    EXPECT_EQ(told, 1) << "there is no box 39";
    EXPECT_TRUE(raft->WantsHelpOf(*me));
    After({"'RaftChangeBoxState':{'BoxNo':12,'HelpState':'NeedHelp','HelperInfo':{'AvatarID':43}}"});
    EXPECT_EQ(raft->Boxes[1]->HelperId(), otherID);
    EXPECT_FALSE(raft->WantsHelpOf(*me)) << "another player was faster";
    // Box 11 needs help and has no helper, so the refusal below can come only from the time: noon
    // plus one hour is 13:00, the WillCloseAt of this raft.
    After({"'RaftChangeBoxState':{'BoxNo':11,'HelpState':'NeedHelp'}"});
    ServerClock->Set(noon + Hours(1));
    EXPECT_FALSE(raft->WantsHelpOf(*me)) << "it is about to leave";
}
