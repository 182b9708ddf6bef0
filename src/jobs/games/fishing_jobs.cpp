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

static MyAvatarData& Angler() { return *DataManager::Instance().MyAvatar; }

Routine ApplyKeepnetChange(List<Ref<FishKeepnetChangeBase>> changes) {
    for (auto& change : changes) {
        if (auto add = change->FishKeepnetChangeAdd) {
            auto fish = New<FishKeepnet>();
            fish->FishRef = add->FishRef;
            fish->FishSize = add->FishSize;
            fish->FishGrade = add->FishGrade;
            Angler().Keepnet.push_back(fish);
        } else if (auto remove = change->FishKeepnetChangeRemove)
            erase_if(Angler().Keepnet, [&](auto& fish) { return fish->FishRef == remove->FishRef; });
    }
    MainHUDWidget::SetDirtyNewIcon();
    MainHUDWidget::SetDirtySubMenu();
    co_return;
}
CHANGE_JOB(FishKeepnetChangeBase, ApplyKeepnetChange)

// ---- the guidebook

static bool IsFishGrade(int grade) { return grade >= 1 && grade <= FishingRecords::Grades; }

static void StampGuidebook() { Angler().FishGuidebookUpdatedAt.SetAndNotify(LocalClock::Now()); }

// A fish is a new record if none of its grade or a higher one has been caught before.
static void NoteNewSize(const FishBookItemChangeNewSize& change) {
    auto item = FishingRecords::BookItemOf(int32_t(change.ItemRef));
    if (!item || !IsFishGrade(change.Grade)) {
        Angler().FishGuidebookNewRecord = true;
        return StampGuidebook();
    }
    bool isRecord = true;
    for (int grade = change.Grade; grade <= FishingRecords::Grades; ++grade) isRecord &= item->SizeOf(grade) == 0;
    Angler().FishGuidebookNewRecord = isRecord;
    int32_t sizeBefore = std::exchange(item->SizeOf(change.Grade), change.NewSize);
    if (sizeBefore == 0) StampGuidebook();
}

static void NoteCollectedReward(const FishBookItemChangeCollectReward& change) {
    if (auto item = FishingRecords::BookItemOf(int32_t(change.ItemRef))) {
        if (IsFishGrade(change.Grade)) item->IsRewarded(change.Grade) = true;
        WidgetManager::Instance().TryWith<FishGuidebookWidget>([=](auto book) { book->RefreshPage(item->FishRef); });
    }
    StampGuidebook();
}

Routine ApplyFishGuideBookChange(List<Ref<FishBookChangeBase>> changes) {
    for (auto& change : changes) {
        if (auto add = change->FishBookItemChangeAdd; add && add->NewFishBookItem) {
            Angler().FishGuidebook->FishBookItemList.push_back(add->NewFishBookItem);
            Angler().FishGuidebookNewFish = true;
            StampGuidebook();
        } else if (change->FishBookItemChangeNewSize)
            NoteNewSize(*change->FishBookItemChangeNewSize);
        else if (change->FishBookItemChangeCollectReward)
            NoteCollectedReward(*change->FishBookItemChangeCollectReward);
    }
    co_return;
}
CHANGE_JOB(FishBookChangeBase, ApplyFishGuideBookChange)

// ---- the angler

Routine ApplyPondFishingChanges(List<Ref<PondFishingChangeBase>> changes) {
    for (auto& token : ChangesOfKind(changes, &PondFishingChangeBase::PondFishingChangeToken)) {
        Angler().PondFishing->TokenCount = token->TokenCount;
        Angler().PondFishing->TokenLastUpdateAt = token->TokenLastUpdateAt;
    }
    co_return;
}
CHANGE_JOB(PondFishingChangeBase, ApplyPondFishingChanges)

Routine ApplyFishingChanges(List<Ref<AvatarFishingChangeBase>> changes) {
    for (auto& change : changes) {
        auto skill = Angler().FishingGrade = OrNew(Angler().FishingGrade);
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
