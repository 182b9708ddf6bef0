#include "features/profile/social_info_widget.h"
#include "engine/object/component_type.h"
#include "features/friends/friend_widget.h"
#include "jobs/session/scene_helper.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/table.h"
#include "requests/avatar/profile_requests.h"
#include "state/avatar/character_appearence_data.h"
#include "state/data_manager.h"
#include "state/social/social_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/resident_data.h"
#include "ui/framework/previews/look_views.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(SocialInfoWidget, PopupBaseType1, (), (OnClickClose, OnClickVisitTown, OnClickVisitHome))

Ptr<SocialInfoWidget> SocialInfoWidget::Of(int64_t avatarID) {
    bool isMine = avatarID == DataManager::Instance().MyAvatarID;
    auto screen = WidgetManager::Instance().Get<SocialInfoWidget>(isMine ? MyId : Id);
    return screen && screen->avatarID == avatarID ? screen : nullptr;
}

void SocialInfoWidget::OnSetupView() {
    if (isExistBackWidget) UseBackscreen();
    ResetLayOut();
}

bool SocialInfoWidget::IsResident() const {
    auto resident = DataManager::Instance().Resident;
    return resident && resident->ID == avatarID;
}

void SocialInfoWidget::ResetLayOut() {
    socialData = SocialData::FindFresh(avatarID);
    if (socialData) return FetchDataToView();
    UpdateEmptyView();
    waitPanel->Play();
    NetworkHelper::SendAvatarPreview(avatarID);
}

void SocialInfoWidget::FetchData(int64_t fetchedAvatarID) {
    if (fetchedAvatarID != avatarID || socialData) return;
    socialData = At(DataManager::Instance().SocialInfos, avatarID);
    FetchDataToView();
}

void SocialInfoWidget::UpdateEmptyView() {
    info->SetActive(false);
    townButton->SetActive(false);
    homeButton->SetActive(false);
}

void SocialInfoWidget::FetchDataToView() {
    waitPanel->Stop();
    auto preview = socialData ? socialData->AvatarInfo : nullptr;
    if (!preview) {
        UpdateEmptyView();
        return WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Alert_UnknownUser");
    }
    info->SetActive(true);
    SetCharacterAppearence();
    SetFameIcon(preview->FameRef);
    greeting->text = preview->Greeting;
    greeting->object->Parent()->SetActive(!greeting->text.empty());
    nickname->text = preview->Nickname;
    portrait->SetHead(avatarID, preview->Head);
    portrait->SetLevel(preview->LevelPoint);

    bool canTravel = BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::TownTrip);
    for (auto& button : {townButton, homeButton}) button->SetActive(!IsResident());
    for (auto& enabler : {townEnabler, homeEnabler}) enabler->enableButton = canTravel;
}

void SocialInfoWidget::SetFameIcon(int32_t fameRef) {
    constexpr int32_t defauleFameRef = 1;
    auto fame = Row<Blueprint::Fame>(fameRef != 0 ? fameRef : defauleFameRef);
    fameIcon->spriteName = fame->FameIcon + "_30";
    fameName->text = L10N(fame)->ExtName;
}

void SocialInfoWidget::UpdateMyProfileThumbnail(Ref<gfx::Image> picture) { portrait->SetPicture(picture); }

// ---- the avatar itself, from the end of the expansion until the widget shrinks

void SocialInfoWidget::SetCharacterAppearence() {
    auto look = New<CharacterAppearenceData>();
    look->CopyFrom(socialData->AvatarInfo->Gender, socialData->AvatarInfo->Outfit);
    avatarLookView->avatarAppearence = look;
    if (State() == Expanded) ShowLook();
}

void SocialInfoWidget::ShowLook() {
    if (!avatarLookView->avatarAppearence) return;
    avatarLookView->ShowAppearence(/*ignoreReset=*/false, /*viewportSize=*/1);
    figure->texture = LookViews::Instance().characterViewRT;
}

void SocialInfoWidget::OnEndExpand() { ShowLook(); }

void SocialInfoWidget::OnBeginShrink() {
    avatarLookView->HideAppearence();
    figure->texture = nullptr;
}

// ---- buttons

void SocialInfoWidget::OnClickClose() {
    if (!IsExpanded()) return;
    if (isExistBackWidget) return Hide();
    UIManager::Instance().ChangeToBasicState();
    if (isConnectFromFriend) FriendWidget::Open();
}

void SocialInfoWidget::Visit(bool itsHouse) {
    if (!IsExpanded() || UIManager::Instance().GetCurrentState() != UIState::GUIView) return;
    auto preview = socialData->AvatarInfo;
    if (preview->LevelPoint <= BlueprintStorage::GetConstantInt(Blueprint::ConstantType::TownVisitLevelLimitMin))
        return WidgetManager::Instance().Alert(AlertMessageType::Info, "Aert_NotEnough_Level");
    Hide();
    UIManager::Instance().ChangeToBasicState();
    SceneHelper::LeaveTown(preview->TownId, itsHouse);
}
