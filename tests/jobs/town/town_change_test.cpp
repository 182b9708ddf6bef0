/*
 * Runs the jobs that apply changes to a town that is already built, and checks both the data and
 * what the scene shows. Each change is text that wraps its fields in the name of its kind; Apply
 * parses a list of them and runs the job on it. Several tests put an unknown or repeated object
 * into the list, since one such change must not stop those after it.
 */
#include "built_town_test.h"
#include "core/jobs/job_helper.h"
#include "features/rewards/magnets/amount_magnets.h"
#include "foundation/text/format.h"
#include "jobs/orders/boat_jobs.h"
#include "jobs/social/left_things_jobs.h"
#include "jobs/town/town_change_jobs.h"
#include "platform/in_game_tools.h"
#include "protocol/artifact.h"
#include "protocol/boat.h"
#include "protocol/event.h"
#include "protocol/farm.h"
#include "protocol/gacha.h"
#include "state/orders/boat_data.h"
#include "state/town/field_object_data.h"
#include "state/town/resident_data.h"
#include "ui/framework/widget_manager.h"
#include "world/effects/tip_icon_manager.h"
#include "world/environment/sky_manager.h"
#include "world/pickups/treasure_box_manager.h"
#include "world/sites/field_slot.h"

namespace {
class TownChangeTest : public BuiltTownTest {
protected:
    // GoogleTest constructs the fixture anew for each test, so no test inherits the tools of
    // another.
    TownChangeTest() { GameManager->Tools = Instantiate(LoadTemplate("In-Game Tools"))->Get<InGameTools>(); }

    // Change is deduced from the job's parameter, so the texts are parsed into the type which that
    // job expects.
    template<class Change> static void Apply(Routine (*job)(List<Ref<Change>>), const Texts& changes) {
        JobHelper::Run(job(MakeRecords<Change>(changes)));
    }
};

TEST_F(TownChangeTest, ChangesToTheTownsNameAreasAndTimeOfDayAreApplied) {
    me->Level = data.Resident->Level = Veteran;
    Apply(Jobs::ApplyTownChange, {"'TownChangeName':{'TownName':'Ely'}", "'TownChangeAdd':{'TownRef':2}",
                                     "'TownChangeDayNight':{'State':'NightAlways'}"});
    EXPECT_EQ(data.Town->Name.Get(), "Ely");
    EXPECT_EQ((*data.Town->OpenedTownRefs.begin())->ID, 2);
    // Has to be read before the next change, which replaces the current sky.
    auto night = SkyManager::Instance().GetCurrentSkyState();
    Apply(Jobs::ApplyTownChange, {"'TownChangeDayNight':{'State':'DayAlways'}"});
    // In the enum, each night follows the day with the same weather.
    EXPECT_EQ(int(night), int(SkyManager::Instance().GetCurrentSkyState()) + 1);
}

TEST_F(TownChangeTest, OpenedSitesAreListedAndTheOwnersTipsAreUpdated) {
    // Both changes go in one call, and both sites must be listed.
    Apply(Jobs::ApplySiteChange, {"'SiteChangeAdd':{'FieldSlotRef':1001}", "'SiteChangeAdd':{'FieldSlotRef':1002}"});
    EXPECT_EQ(data.Town->OpenedSiteIDs.size(), 2u);
    EXPECT_TRUE(TipIconManager::Instance().DirtySiteOpen);
}

TEST_F(TownChangeTest, ABoatLeavesOnlyWhenItIsFull) {
    // Boat 9 does not exist and must be skipped. Boat 1 is added and then changed in the same
    // list, so the order of the changes has to be kept.
    Apply(Jobs::ApplyTownBoatChange, {"'BoatChangeRewardAt':{'BoatRef':9}", "'BoatChangeAdd':{'NewBoat':{'BoatRef':1}}",
                                         "'BoatChangeState':{'BoatRef':1,'BoatState':'Supplying'}"});
    auto boat = data.Boats.at(1);
    EXPECT_EQ(data.BoatUpdatedAt.Get(), LocalClock::Now());
    // A boat that is still being supplied has not been given the current time as its departure.
    EXPECT_NE(boat->DepartAt, Now());

    // Now the boat exists, so the RewardAt change that had no effect on boat 9 applies to it.
    // Together the two changes set the departure to now and mark the waiting time as skipped.
    Apply(Jobs::ApplyTownBoatChange,
        {"'BoatChangeState':{'BoatRef':1,'BoatState':'SupplyDone'}", "'BoatChangeRewardAt':{'BoatRef':1}"});
    EXPECT_EQ(boat->DepartAt, Now());
    EXPECT_TRUE(boat->CoolTimeSkipped);
}

TEST_F(TownChangeTest, PointsFlyOnlyForKnownItems) {
    WidgetManager::Instance().Start();
    AddRow<Blueprint::Artifact>(7, "'FieldPoint':12");
    auto changes = MakeRecords<Orvo::FieldPointChangeBase>({"'FieldPointChangeFieldPoint':{'NewFieldPoint':50}"});
    // There is no artifact row 4711. The town's points are still set to 50, but no magnet may
    // appear.
    JobHelper::Run(Jobs::ApplyTownFieldPointChanges(changes, 4711));
    EXPECT_EQ(data.Town->FieldPoint, 50);
    EXPECT_TRUE(TipIconManager::Instance().DirtySiteOpen) << "they may be enough for a site";
    // The same change with a known item. The magnet shows the 12 points of row 7, not the town's
    // new total of 50.
    JobHelper::Run(Jobs::ApplyTownFieldPointChanges(changes, 7));

    Texts flying;
    // Searches the whole scene after both runs, so a magnet from the unknown item would show up as
    // a second entry.
    for (auto& root : Scene::Roots())
        for (auto& magnet : root->GetAllInChildren<MagnetFieldPoint>()) flying.push_back(magnet->value);
    EXPECT_EQ(flying, Texts{"+12"});
}

TEST_F(TownChangeTest, ATreasureBoxIsPlacedOnceUnlessItNeedsAnAdvert) {
    AddRow<Blueprint::TreasureBox>(1, "'Type':'AD','Name':'TreasureBoxA01'");
    AddRow<Blueprint::TreasureBox>(2, "'Type':'Free','Name':'TreasureBoxA01'");
    // Gives the avatar a box of this row, runs the job and returns how many boxes lie in the scene
    // in total, not just the new ones.
    auto lying = [&](int row) {
        me->TreasureBox = MakeRecord<Orvo::TreasureBox>(Format("'TreasureBoxRef':{0}", row));
        JobHelper::Run(Jobs::ApplyTreasureBox());
        return TreasureBoxManager::Instance().Ctrls.Count();
    };
    EXPECT_EQ(lying(2), 0) << "no place for it in this area";
    // Registers the scene's slots in data, which is where the job looks for a free place. Before
    // this even the free box could not be placed.
    for (auto& slot : scene.FieldSlot->GetAllInChildren<FieldSlot>()) data.FieldSlots[slot->slotIndex] = slot;
    // Row 1 is of type 'AD' and stays out although there are slots now.
    EXPECT_EQ(lying(1), 0);
    EXPECT_EQ(lying(2), 1);
    // Running the job again for a box that already lies there must not add a second one.
    EXPECT_EQ(lying(2), 1);

    // Box 1 was never placed; its change comes first and must not prevent box 2 from being opened.
    Apply(Jobs::ApplyTreasureBoxChanges, {"'TreasureBoxChangeState':{'TreasureBoxRef':1,'State':'Opened'}",
                                             "'TreasureBoxChangeState':{'TreasureBoxRef':2,'State':'Opened'}"});
    EXPECT_EQ(data.TreasureBoxes.at(2)->TreasureBoxState, Orvo::TreasureBoxState::Opened);
}

TEST_F(TownChangeTest, EachAdvertIsListedOnceWithItsLatestTime) {
    // The first change creates the entry without a time, and the second fills in the time of that
    // same entry.
    Apply(
        Jobs::ApplyAdvertChange, {"'AdvertChangeState':{'AdvertRef':4}",
                                     "'AdvertChangeState':{'AdvertRef':4,'WillAdvertRewardAt':'2026-01-02 12:00:00'}"});
    ASSERT_EQ(me->LastAdverts.size(), 1u);
    EXPECT_NE(me->LastAdverts[0]->WillAdvertRewardAt, DateTime());
}
}
