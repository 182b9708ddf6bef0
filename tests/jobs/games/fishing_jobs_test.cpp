/*
 * Puts a fish of 500 into the guidebook under one grade, applies a catch of 900 under another or
 * the same grade, and checks the record flag, the time stamp and the stored sizes.
 */
#include "core/jobs/job_helper.h"
#include "jobs/games/fishing_jobs.h"
#include "protocol/fish.h"
#include "state/player_test.h"

class FishingJobsTest : public PlayerTest {};

TEST_F(FishingJobsTest, AFishIsARecordOnlyIfItIsTheFirstOfTheHighestGrade) {
    constexpr int carp = 15000;
    struct Case {
        int caughtBefore, grade;
        bool isRecord, stamps;
    };
    // Grade 2 after grade 3 is new and stamps the book, but isn't the highest. Grade 2 after grade
    // 2 does neither.
    for (auto [caughtBefore, grade, isRecord, stamps] :
        {Case{1, 2, true, true}, {2, 2, false, false}, {3, 2, false, true}, {2, 3, true, true}, {1, 4, true, true}}) {
        SCOPED_TRACE(testing::Message() << caughtBefore << " then " << grade);
        auto item = New<Orvo::FishBookItem>();
        item->FishRef = carp;
        item->SizeOf(caughtBefore) = 500;
        me->FishGuidebook->FishBookItemList = {item};
        // Starts as the opposite, so the job must really write the flag.
        me->FishGuidebookNewRecord = !isRecord;
        auto change = New<Orvo::FishBookChangeBase>();
        auto size = change->FishBookItemChangeNewSize = New<Orvo::FishBookItemChangeNewSize>();
        size->ItemRef = carp;
        size->Grade = int16_t(grade);
        size->NewSize = 900;
        me->FishGuidebookUpdatedAt = DateTime();

        JobHelper::Run(Jobs::ApplyFishGuideBookChange({change}));
        EXPECT_EQ(me->FishGuidebookNewRecord, isRecord);
        EXPECT_EQ(me->FishGuidebookUpdatedAt.Get() != DateTime(), stamps);
        // Grade 4 has no size among these three, so 500 remains.
        EXPECT_EQ(std::max({item->SizeGrade1, item->SizeGrade2, item->SizeGrade3}), grade <= 3 ? 900 : 500);
    }
}
