/*
 * Copies changes of the player's profile into MyAvatar. The values for nicknames, tokens and
 * penalties are new totals, not differences, so applying one twice gives the same total. Bought
 * looks are the exception: they are added to a list.
 */
#include "jobs/avatar/profile_jobs.h"
#include "core/jobs/change_job.h"
#include "features/main_hud/main_hud_widget.h"
#include "protocol/avatar.h"
#include "protocol/change_list.h"
#include "protocol/login.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/widget_manager.h"

namespace Jobs {
using namespace Orvo;

Routine ApplyAvatarNicknameChange(List<Ref<AvatarNicknameChangeBase>> changes) {
    // If the list holds several counts, the last one stays.
    for (auto& count : ChangesOfKind(changes, &AvatarNicknameChangeBase::AvatarNicknameChangeCount))
        DataManager::Instance().MyAvatar->NicknameChangeCount = count->NewNicknameChangeCount;
    co_return;
}
CHANGE_JOB(AvatarNicknameChangeBase, ApplyAvatarNicknameChange)

Routine ApplyAvatarTokenChange(List<Ref<AvatarTokenChangeBase>> newTokenList) {
    for (auto& count : ChangesOfKind(newTokenList, &AvatarTokenChangeBase::AvatarTokenChangeCount)) {
        // Looks up the token by its type. A type without an entry is skipped, not added.
        auto token = At(DataManager::Instance().MyAvatar->TokenList, count->TokenType);
        if (!token) continue;
        token->TokenCount = count->TokenCount;
        token->TokenLastUpdateAt = count->TokenLastUpdateAt;
        token->TokenType = count->TokenType;
    }
    co_return;
}
CHANGE_JOB(AvatarTokenChangeBase, ApplyAvatarTokenChange)

Routine ApplyBeautyBougthChange(List<int32_t> newBoughtList) {
    // Appends without looking for duplicates, so an ID that is sent twice is stored twice.
    for (int32_t id : newBoughtList) DataManager::Instance().MyAvatar->OutfitBeautyBoughtList.push_back(id);
    co_return;
}

Routine ApplyPenaltyChange(List<Ref<PenaltyChangeBase>> changes) {
    auto me = DataManager::Instance().MyAvatar;
    for (auto& points : ChangesOfKind(changes, &PenaltyChangeBase::PenaltyChangePoint)) {
        int threshold = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::PenaltyBadGradePoint);
        // Must be read before PenaltyPoint is overwritten, because the alerts depend on crossing
        // the threshold. With a threshold of 10, going from 8 to 12 alerts, 12 to 15 doesn't, and
        // 12 to 10 doesn't either, since 10 still counts as bad.
        bool wasBad = me->PenaltyPoint.Get() >= threshold;
        bool isBad = points->PenaltyPoint >= threshold;
        if (wasBad && !isBad) WidgetManager::Instance().Alert(AlertMessageType::Info, "CreditPoint_info_up");
        if (!wasBad && isBad) WidgetManager::Instance().Alert(AlertMessageType::Info, "CreditPoint_info_down");
        me->PenaltyPoint = points->PenaltyPoint;
        MainHUDWidget::SetDirtyView();
    }
    co_return;
}
CHANGE_JOB(PenaltyChangeBase, ApplyPenaltyChange)
}
