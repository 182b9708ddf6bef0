/*
 * Hands each list that a response contains to the job for its subject, and skips lists that are
 * null. ApplyNonAssets calls these jobs one after another and awaits none of them. The
 * multi-collect job is separate: it is registered with CHANGE_JOB, so ApplyChanges finds it by the
 * type of its list.
 */
#include "jobs/changes/non_asset_jobs.h"
#include "core/jobs/change_job.h"
#include "jobs/orders/attraction_jobs.h"
#include "jobs/orders/order_jobs.h"
#include "jobs/quests/daily_mission_jobs.h"
#include "jobs/quests/quest_jobs.h"
#include "jobs/social/mail_jobs.h"
#include "protocol/change_list.h"
#include "protocol/craft.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/events/multi_collect_data.h"

namespace Jobs {
Routine ApplyNonAssets(Ref<NonAssetArgs> nassetArgs) {
    // The arguments must not be null, unlike those of ApplyAssets.
    auto& changes = *nassetArgs;
    // Mail flies only if a starting point is given, and it takes one of the two paths, so it isn't
    // applied twice.
    if (changes.Mail && changes.MailFxStartAt)
        AcquireMail(*changes.MailFxStartAt, changes.Mail);
    else if (changes.Mail)
        ApplyMailChange(changes.Mail);
    if (changes.SocialMail) ApplySocialMailChange(changes.SocialMail);
    if (changes.MainQuest) ApplyQuestChanges(changes.MainQuest, changes.CallByDialog);
    if (changes.SideQuest) ApplyQuestChanges(changes.SideQuest, changes.CallByDialog);
    if (changes.EventQuest) ApplyQuestChanges(changes.EventQuest);
    if (changes.TimeOrder) ApplyTimeOrderChanges(changes.TimeOrder);
    if (changes.WillowOrder) ApplyWillowOrderChanges(changes.WillowOrder);
    if (changes.TermQuest) ApplyTermQuestChanges(changes.TermQuest);
    if (changes.FacilityAttraction) ApplyFacilityAttractionChanges(changes.FacilityAttraction);
    if (changes.DailyMission) ApplyDailyMissionChange(changes.DailyMission);
    co_return;
}

Routine ApplyMultiCollectChanges(List<Ref<Orvo::MultiCollectChangeBase>> changes) {
    // Other kinds of change in the list are passed over.
    for (auto& state : ChangesOfKind(changes, &Orvo::MultiCollectChangeBase::MultiCollectChangeState))
        DataManager::Instance().MyAvatar->MultiCollects->Set(state->MultiCollectType, state->EndAt);
    co_return;
}
CHANGE_JOB(MultiCollectChangeBase, ApplyMultiCollectChanges)
}
