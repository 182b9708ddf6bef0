#include "jobs/avatar/profile_jobs.h"
#include "features/main_hud/main_hud_widget.h"
#include "jobs/changes/change_job.h"
#include "protocol/avatar.h"
#include "protocol/change_list.h"
#include "protocol/login.h"
#include "protocol/outfit.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/resident_data.h"
#include "ui/framework/widget_manager.h"

namespace Jobs {
using namespace Orvo;

template<class Beauty> static void TakeHairAndFace(CharacterAppearenceData& looks, const Beauty& change) {
    looks.SetEquipment(change.HairRef);
    looks.SetHairColor(change.HairColorRef);
    looks.SetEquipment(change.FaceRef);
    looks.SetSkinColor(change.SkinColorRef);
}

static void TakeAccessory(CharacterAppearenceData& looks, Blueprint::Socket socket, int32_t equipmentRef) {
    if (equipmentRef != 0)
        looks.SetEquipment(equipmentRef);
    else
        looks.UnsetEquipment(socket);
}

Routine ApplyAvatarOutfit(List<Ref<OutfitChangeBase>> outfitChanges) {
    auto me = DataManager::Instance().MyAvatar;
    auto& looks = *me->Appearence;
    for (auto& change : outfitChanges) {
        if (auto beauty = change->OutfitChangeBeauty) {
            TakeHairAndFace(looks, *beauty);
        } else if (auto clothes = change->OutfitChangeBasic) {
            looks.SetEquipment(clothes->BodyRef);
            TakeAccessory(looks, Blueprint::Socket::BodyAcc, clothes->BodyAccRef);
            TakeAccessory(looks, Blueprint::Socket::HeadAcc, clothes->HeadAccRef);
        } else if (auto origin = change->OutfitChangeOrigin) {
            looks.Gender = origin->Gender;
            TakeHairAndFace(looks, *origin);
        }
    }
    if (auto owner = DataManager::Instance().Resident; owner && owner->ID == me->ID) owner->Appearence = me->Appearence;
    co_return;
}
CHANGE_JOB(OutfitChangeBase, ApplyAvatarOutfit)

Routine ApplyAvatarNicknameChange(List<Ref<AvatarNicknameChangeBase>> changes) {
    for (auto& count : PartsOf(changes, &AvatarNicknameChangeBase::AvatarNicknameChangeCount))
        DataManager::Instance().MyAvatar->NicknameChangeCount = count->NewNicknameChangeCount;
    co_return;
}
CHANGE_JOB(AvatarNicknameChangeBase, ApplyAvatarNicknameChange)

Routine ApplyAvatarTokenChange(List<Ref<AvatarTokenChangeBase>> newTokenList) {
    for (auto& count : PartsOf(newTokenList, &AvatarTokenChangeBase::AvatarTokenChangeCount)) {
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
    for (int32_t id : newBoughtList) DataManager::Instance().MyAvatar->OutfitBeautyBoughtList.push_back(id);
    co_return;
}

Routine ApplyPenaltyChange(List<Ref<PenaltyChangeBase>> changes) {
    auto me = DataManager::Instance().MyAvatar;
    for (auto& points : PartsOf(changes, &PenaltyChangeBase::PenaltyChangePoint)) {
        int threshold = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::PenaltyBadGradePoint);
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
