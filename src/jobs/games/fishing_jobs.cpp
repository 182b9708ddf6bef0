/*
 * Copies fishing changes into the player's own data: the keepnet, the guidebook, the contest
 * tokens and the angler's grade. Each job goes through its list in order. The guidebook job hands
 * new sizes and collected rewards to two helpers, which look up the book item and share one
 * timestamp of the last update. The keepnet and grade jobs mark parts of the HUD dirty once, after
 * the whole list.
 */
#include "jobs/games/fishing_jobs.h"
#include "core/jobs/change_job.h"
#include "engine/time/local_clock.h"
#include "features/fishing/fish_guidebook_widget.h"
#include "features/main_hud/main_hud_widget.h"
#include "protocol/change_list.h"
#include "protocol/fish.h"
#include "protocol/lookup.h"
#include "state/avatar/fishing_records.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/widget_manager.h"

namespace Jobs {
using namespace Orvo;

static MyAvatarData& Me() { return *DataManager::Instance().MyAvatar; }

// An added fish is a new object with three fields copied from the change. A removal takes out
// every fish with the same FishRef, and does nothing if none matches.
Routine ApplyKeepnetChange(List<Ref<FishKeepnetChangeBase>> changes) {
    for (auto& change : changes) {
        if (auto add = change->FishKeepnetChangeAdd) {
            auto fish = New<FishKeepnet>();
            fish->FishRef = add->FishRef;
            fish->FishSize = add->FishSize;
            fish->FishGrade = add->FishGrade;
            Me().Keepnet.push_back(fish);
        } else if (auto remove = change->FishKeepnetChangeRemove)
            erase_if(Me().Keepnet, [&](auto& fish) { return fish->FishRef == remove->FishRef; });
    }
    MainHUDWidget::SetDirtyNewIcon();
    MainHUDWidget::SetDirtySubMenu();
    co_return;
}
CHANGE_JOB(FishKeepnetChangeBase, ApplyKeepnetChange)

// ---- the guidebook

static bool IsFishGrade(int grade) { return grade >= 1 && grade <= FishingRecords::Grades; }

static void MarkGuidebookUpdated() { Me().FishGuidebookUpdatedAt.SetAndNotify(LocalClock::Now()); }

// A fish is a new record if no fish of its grade or a higher one has been caught before.
static void RecordNewSize(const FishBookItemChangeNewSize& change) {
    auto item = FishingRecords::BookItemOf(int32_t(change.ItemRef));
    // Without a book item or a valid grade, no size can be stored. The catch still counts as a new
    // record, and the guidebook as updated.
    if (!item || !IsFishGrade(change.Grade)) {
        Me().FishGuidebookNewRecord = true;
        return MarkGuidebookUpdated();
    }
    bool isRecord = true;
    // This has to run before the new size is stored, or the fish would count against itself. For a
    // fish of grade 2, a size other than 0 at grade 2 or higher means no record, while an earlier
    // fish of grade 1 doesn't matter.
    for (int grade = change.Grade; grade <= FishingRecords::Grades; ++grade) isRecord &= item->SizeOf(grade) == 0;
    Me().FishGuidebookNewRecord = isRecord;
    int32_t sizeBefore = std::exchange(item->SizeOf(change.Grade), change.NewSize);
    // Only the first size of a grade changes the timestamp: 0 to 30 does, 30 to 35 doesn't.
    if (sizeBefore == 0) MarkGuidebookUpdated();
}

static void MarkRewardCollected(const FishBookItemChangeCollectReward& change) {
    if (auto item = FishingRecords::BookItemOf(int32_t(change.ItemRef))) {
        if (IsFishGrade(change.Grade)) item->IsRewarded(change.Grade) = true;
        WidgetManager::Instance().TryWith<FishGuidebookWidget>([=](auto book) { book->RefreshPage(item->FishRef); });
    }
    MarkGuidebookUpdated();
}

Routine ApplyFishGuideBookChange(List<Ref<FishBookChangeBase>> changes) {
    for (auto& change : changes) {
        if (auto add = change->FishBookItemChangeAdd; add && add->NewFishBookItem) {
            Me().FishGuidebook->FishBookItemList.push_back(add->NewFishBookItem);
            Me().FishGuidebookNewFish = true;
            MarkGuidebookUpdated();
        } else if (change->FishBookItemChangeNewSize)
            RecordNewSize(*change->FishBookItemChangeNewSize);
        else if (change->FishBookItemChangeCollectReward)
            MarkRewardCollected(*change->FishBookItemChangeCollectReward);
    }
    co_return;
}
CHANGE_JOB(FishBookChangeBase, ApplyFishGuideBookChange)

// ---- the angler

Routine ApplyPondFishingChanges(List<Ref<PondFishingChangeBase>> changes) {
    for (auto& token : ChangesOfKind(changes, &PondFishingChangeBase::PondFishingChangeToken)) {
        // The change carries the new count itself, not a difference, so the last change in the
        // list wins.
        Me().PondFishing->TokenCount = token->TokenCount;
        Me().PondFishing->TokenLastUpdateAt = token->TokenLastUpdateAt;
    }
    co_return;
}
CHANGE_JOB(PondFishingChangeBase, ApplyPondFishingChanges)

Routine ApplyFishingChanges(List<Ref<AvatarFishingChangeBase>> changes) {
    for (auto& change : changes) {
        // The grade object is created here if the player has none. One change can carry a reached
        // grade, a rewarded grade or both.
        auto skill = Me().FishingGrade = OrNew(Me().FishingGrade);
        if (auto reached = change->AvatarFishingChangeGrade) {
            skill->Grade = reached->Grade;
            skill->Size = reached->Size;
        }
        if (auto rewarded = change->AvatarFishingChangeRewardGrade) {
            skill->RewardGrade = rewarded->RewardGrade;
            skill->RewardSize = rewarded->RewardSize;
        }
    }
    MainHUDWidget::SetDirtyNewIcon();
    co_return;
}
CHANGE_JOB(AvatarFishingChangeBase, ApplyFishingChanges)
}
