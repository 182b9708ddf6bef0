/*
 * Runs the jobs that apply changes to dwellers, their missions and their orders, and checks the
 * characters in the scene or the lists in the town data. A dweller is addressed by its group, and
 * an upgrade gives the group another DwellerRef and so another character. Changes for groups,
 * missions or boxes that don't exist are mixed in and must have no effect.
 */
#include "characters/people_test.h"
#include "core/jobs/job_helper.h"
#include "jobs/town/dweller_jobs.h"
#include "protocol/achievement.h"
#include "state/town/dweller_data.h"

namespace {
class DwellerChangeTest : public PeopleTest {
protected:
    static constexpr int32_t ElAnew = Daniel; // El after an upgrade; uses Daniel's row, which has a place to stand

    DwellerChangeTest() {
        // Both looks share group 1, and their rows must exist before the agents start and the
        // dweller is added.
        for (int32_t id : {El, ElAnew}) {
            AddNpc(id, "IndoorDweller_Active");
            AddRow<Blueprint::Dweller>(id, "'GroupID':1");
        }
        StartAgents();
        Apply(Jobs::ApplyDwellerChanges, {"'DwellerChangeAdd':{'NewDweller':{'DwellerGroupRef':1,'DwellerRef':5000}}"});
    }
    template<class Change> void Apply(Routine (*job)(List<Ref<Change>>), const Texts& changes) {
        JobHelper::Run(job(MakeRecords<Change>(changes)));
        // Characters need some play time after a job before their new state can be seen.
        Play(0.5f);
    }
    // The second change names group 9, which has no dweller, so each call also checks that an
    // unknown group is passed over.
    void Work(const std::string& state) {
        Apply(Jobs::ApplyDwellerActionChanges,
            {"'DwellerActionChangeState':{'DwellerGroupRef':1,'ActionState':'" + state + "'}",
                "'DwellerActionChangeState':{'DwellerGroupRef':9,'ActionState':'Running'}"});
    }
};

TEST_F(DwellerChangeTest, AnUpgradedDwellerWorksOnlyWithTheNewLook) {
    Work("Running");
    EXPECT_TRUE(Npc(El));
    Work("Stopped");
    EXPECT_EQ(StateOf(El), "IndoorDweller_Active");
    Apply(Jobs::ApplyDwellerChanges, {"'DwellerChangeUpgrade':{'DwellerGroupRef':9,'DwellerRef':5000}",
                                         "'DwellerChangeUpgrade':{'DwellerGroupRef':1,'DwellerRef':6033}"});
    // Only starting work again brings out the new look; the old character must be gone, or the
    // dweller would appear twice.
    Work("Running");
    EXPECT_FALSE(Npc(El));
    EXPECT_TRUE(Npc(ElAnew));
}

TEST_F(DwellerChangeTest, MissionsAndOrdersAreUpdatedByTheirChanges) {
    auto& town = *data.Town;
    // Mission 3 gets box 2 with 5 goods remaining, then 1, and is closed. Box 9 and the reopening
    // of mission 4 match nothing, so one mission remains.
    Apply(Jobs::ApplyDwellerMissionChanges,
        {"'DwellerMissionChangeAdd':{'DwellerMissionList':[{'MissionNo':3,'MissionBoxList':[{'BoxNo':2,'RemainCount':5}"
         "]}]}",
            "'DwellerMissionChangeBoxState':{'MissionNo':3,'BoxNo':2,'RemainCount':1}",
            "'DwellerMissionChangeBoxState':{'MissionNo':3,'BoxNo':9}",
            "'DwellerMissionChangeState':{'MissionNo':3,'State':'Closed'}",
            "'DwellerMissionChangeReOpen':{'DwellerMission':{'MissionNo':4}}"});
    ASSERT_EQ(town.DwellerMissions.size(), 1u);
    EXPECT_EQ(town.DwellerMissions[0]->State, Orvo::MissionState::Closed);
    EXPECT_EQ(town.DwellerMissions[0]->MissionBoxList[0]->RemainCount, 1);
    // Reopening takes over the boxes of the new record: the remaining count goes from 1 to 7.
    Apply(Jobs::ApplyDwellerMissionChanges,
        {"'DwellerMissionChangeReOpen':{'DwellerMission':{'MissionNo':3,'MissionBoxList':[{'BoxNo':2,'RemainCount':7}"
         "]}}"});
    EXPECT_EQ(town.DwellerMissions[0]->State, Orvo::MissionState::Opened);
    EXPECT_EQ(town.DwellerMissions[0]->MissionBoxList[0]->RemainCount, 7) << "the mission needs its goods again";

    const std::string add = "'DwellerOrderChangeAdd':{'NewDwellerOrder':{'DwellerGroupRef':1,'RewardList':[7]}}";
    // The same order is added twice, but a group keeps only one.
    Apply(Jobs::ApplyDwellerOrderChanges,
        {add, add, "'DwellerOrderChangeTime':{'DwellerGroupRef':1,'RewardAt':'2026-01-02 12:00:00'}"});
    ASSERT_EQ(town.DwellerOrders.size(), 1u);
    EXPECT_NE(town.DwellerOrders[0]->RewardAt, DateTime());
    Apply(Jobs::ApplyDwellerOrderChanges, {"'DwellerOrderChangeRemove':{'DwellerGroupRef':1}"});
    EXPECT_TRUE(town.DwellerOrders.empty());
}
}
