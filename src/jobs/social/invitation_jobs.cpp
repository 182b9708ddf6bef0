// Jobs that count the invitations to friends who don't play yet. They run when a response contains such changes.
#include "core/jobs/change_job.h"
#include "features/friends/friend_recommend_widget.h"
#include "features/missions/mission_center_widget.h"
#include "protocol/change_list.h"
#include "protocol/friend.h"
#include "protocol/list_search.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/widget_manager.h"

namespace Jobs {
// The figures from the server are totals that overwrite the old ones, so nothing is added up here.
// Two states with an InvitationCount of 3 and then 5 leave 5, not 8.
static Routine ApplyFBInvitationChange(List<Ref<Orvo::FacebookInvitationV2ChangeBase>> changes) {
    auto known = DataManager::Instance().MyAvatar->FacebookInvitation;
    for (auto& now : ChangesOfKind(changes, &Orvo::FacebookInvitationV2ChangeBase::FacebookInvitationV2ChangeState)) {
        known->InvitationCount = now->InvitationCount;
        known->CanInvitationRewardAt = now->CanInvitationRewardAt;
        known->RewardCollectCount = now->RewardCollectCount;
    }
    // Comes after the loop, so the mission center is set up once from the final figures, however
    // many states the list held.
    WidgetManager::Instance().TryWith<MissionCenterWidget>([](auto missions) { missions->SetupView(); });
    co_return;
}
CHANGE_JOB(FacebookInvitationV2ChangeBase, ApplyFBInvitationChange)

static Routine ApplySnsInvitationChange(List<Ref<Orvo::SnsInvitationChangeBase>> changes) {
    // Writing through known changes the object that MyAvatar holds, so nothing has to be stored
    // back after the loop.
    auto known = DataManager::Instance().MyAvatar->SnsInvitation;
    for (auto& now : ChangesOfKind(changes, &Orvo::SnsInvitationChangeBase::SnsInvitationChangeState)) {
        known->InvitationCount = now->InvitationCount;
        known->CanInvitationAt = now->CanInvitationAt;
    }
    // The status is refreshed last because the widget should see the new count and CanInvitationAt
    // together.
    WidgetManager::Instance().TryWith<FriendRecommendWidget>([](auto friends) { friends->UpdateFBStatus(); });
    co_return;
}
CHANGE_JOB(SnsInvitationChangeBase, ApplySnsInvitationChange)
}
