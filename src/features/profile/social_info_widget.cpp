/*
 * Extends the profile with what can be done about another player: befriending, blocking, reporting
 * their picture and visiting their town or house. Changes to friendship and blocking take the lock
 * of the requests, send one request and load the profile again when the response arrives, so the
 * buttons follow the new data. Reporting and visiting close the profile and lead on to another
 * screen or town. The handlers read Preview without checking it, so they count on a loaded
 * profile.
 */
#include "features/profile/social_info_widget.h"
#include "core/game/game_manager.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/ui_touches.h"
#include "features/profile/report_widget.h"
#include "foundation/flags.h"
#include "jobs/session/scene_helper.h"
#include "net/net_message_context.h"
#include "platform/in_game_tools.h"
#include "protocol/avatar.h"
#include "requests/social/friend_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/social/friend_lists.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/resident_data.h"
#include "state/town/visiting.h"
#include "ui/framework/pictures/head_pictures.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(SocialInfoWidget, ProfileScreen, (),
    (OnClickVisitTown, OnClickVisitHome, OnClickAddFriend, OnClickDelFriend, OnClickBan, OnClickFameInfo,
        OnClickProfile, OnClickTooltipHide, OnClickViewPicture, OnClickClosePicture, OnClickReportWithProfile))

void SocialInfoWidget::ShowBaseInfo() {
    // The base fills the shared part first; everything below adds to it and relies on the same
    // preview.
    ProfileScreen::ShowBaseInfo();
    auto preview = Preview();
    greeting->text = preview->Greeting.empty() ? StringUtil::GetUIString("Profile_NoGreeting") : preview->Greeting;
    ShowFame(preview->FameRef);
    ShowCreditStanding(preview->PenaltyPoint);
    ShowRelation();
    UpdateBlockButton();
    reportEnabler->enableButton = HasUploadedPicture();

    auto& data = DataManager::Instance();
    // When the player is already in this avatar's town, there is nowhere to travel, so both visit
    // buttons disappear. Elsewhere they stay visible but are disabled while travelling isn't
    // allowed.
    bool isResident = data.Resident && data.Resident->ID == avatarID;
    for (auto& button : {townButton, homeButton}) button->SetActive(!isResident);
    for (auto& enabler : {townEnabler, homeEnabler}) enabler->enableButton = Visiting::MayTravel();
    // The parental control mode is only known for avatars in this list; for others the sign stays
    // hidden.
    auto present = At(data.Avatars, avatarID);
    protection->SetActive(present && present->ParentControlMode.Get() != Orvo::ParentControlMode::None);
}

void SocialInfoWidget::Reload() {
    // The buttons must be hidden before ResetLayOut, which can fill the screen at once from fresh
    // data and show them again.
    for (auto& button : {townButton, homeButton}) button->SetActive(false); // until the profile has been loaded again
    ResetLayOut();
}

// ---- friends

void SocialInfoWidget::ShowRelation() {
    using enum Orvo::AvatarRelation;
    auto known = Preview()->Relation;
    // Both flags can be set at once. The text then names only the friendship, while the icon tells
    // all four combinations apart.
    bool isFriend = HasAny(known, Friend), isFollower = HasAny(known, Follower);
    relation->text = StringUtil::GetUIString(isFriend     ? "Avatar_Relation_Friend"
                                             : isFollower ? "Avatar_Relation_Follower"
                                                          : "Avatar_Relation_None");
    relationIcon->spriteName = isFriend && isFollower ? "Frd_04We"
                               : isFriend             ? "Frd_03I"
                               : isFollower           ? "Frd_02You"
                                                      : "Frd_01No";
    // At most one of these two buttons is visible, and neither while travelling isn't allowed.
    addFriend->SetActive(!isFriend && Visiting::MayTravel());
    delFriend->SetActive(isFriend && Visiting::MayTravel());
}

// Asks the player to confirm, and then sends the request. The screen is locked until the response arrives.
void SocialInfoWidget::ChangeFriendship(const char* question, Fn<Ref<NetMessageContext>(int64_t)> send, bool destroys) {
    auto ask = destroys ? QuestionWidget::AskToDestroy : QuestionWidget::Ask;
    ask(object, StringUtil::GetUIString(question, Preview()->Nickname), [SELF, send] {
        // The lock is taken after the player confirms, so an open question doesn't block other
        // requests. If another request holds the lock by then, nothing is sent.
        if (requests->TryLock()) send(avatarID)->Unlock(requests)->Then(object, [SELF] { Reload(); });
    });
}

void SocialInfoWidget::OnClickAddFriend() {
    if (!NetworkHelper::CanAddFriendOrAlert(avatarID)) return;
    ChangeFriendship("Question_AddFriend", NetworkHelper::SendFriendAdd);
}

void SocialInfoWidget::OnClickDelFriend() {
    ChangeFriendship("Question_RemoveFriend", NetworkHelper::SendFriendRemove, /*destroys=*/true);
}

// ---- blocking

void SocialInfoWidget::UpdateBlockButton() { // other players can only be blocked from home
    bool isAtHome = DataManager::Instance().IsInMyTown();
    banned->SetActive(isAtHome);
    banDesc->SetActive(!isAtHome);
    bannedLabel->text = StringUtil::GetUIString(
        DataManager::Instance().IsBlockUser(avatarID) ? "BlackList_UnLockButton" : "BlackList_LockButton");
}

void SocialInfoWidget::OnClickBan() {
    auto& data = DataManager::Instance();
    // Decides which request is sent, and is kept to tell afterwards whether the response changed
    // anything.
    bool wasBlocked = data.IsBlockUser(avatarID);
    int mostBlocked = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::BlockAvatarCountMax);
    // The limit only concerns adding: with a limit of 50, a 51st player is refused, but a blocked
    // one can still be removed from a full list.
    if (!wasBlocked && int(data.BlockedAvatars.size()) >= mostBlocked)
        return WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "BlackList_FullList");
    if (!requests->TryLock()) return;
    auto request =
        wasBlocked ? NetworkHelper::SendBlockAvatarRemove(avatarID) : NetworkHelper::SendBlockAvatarAdd(avatarID);
    request->Unlock(requests)->Then(object, [SELF, wasBlocked] {
        // Success is announced only if the block list really changed. The profile is loaded again
        // in either case.
        if (DataManager::Instance().IsBlockUser(avatarID) != wasBlocked) {
            WidgetManager::Instance().AlertWithString(AlertMessageType::Info,
                StringUtil::GetUIString(
                    wasBlocked ? "BlackList_SuccessUnLock" : "BlackList_SuccessLock", Preview()->Nickname));
            UITouches->IgnoreClicksUntilCalm(banned); // the button now does the opposite: a second tap would undo it
        }
        // This comes last because it can leave Preview null until the new data arrives, and the
        // message above still needs the nickname.
        Reload();
    });
}

// ---- the picture

bool SocialInfoWidget::HasUploadedPicture() const {
    auto head = Preview()->Head;
    return head && head->HeadId() == EngineUtil::UploadedHead;
}

// Calls `use` with null if the player has no uploaded picture, at once with the large picture if
// it was loaded before, and otherwise when the download delivers one. Callers must therefore cope
// with null and with a call that comes before this method returns.
void SocialInfoWidget::LoadLargePicture(Action<Ref<gfx::Image>> use) {
    if (!HasUploadedPicture()) return use(nullptr); // a removed picture may still be cached
    if (expandProfile) return use(expandProfile);
    GameManager->Tools->DownloadProfileHQ(
        avatarID, GOAction<Ref<gfx::Image>>::New(object)->OnLive([SELF, use](Ref<gfx::Image> picture) {
            expandProfile = picture;
            use(picture);
        }));
}

void SocialInfoWidget::OnClickViewPicture() {
    OnClickTooltipHide();
    // Cleared first, so that no earlier picture is visible while the large one loads. If there is
    // none, the small picture takes its place.
    largePicture->texture = nullptr;
    pictureViewer->SetActive(true);
    LoadLargePicture(
        [SELF](Ref<gfx::Image> picture) { largePicture->texture = picture ? picture : smallPicture->texture; });
}

void SocialInfoWidget::OnClickReportWithProfile() {
    OnClickTooltipHide();
    LoadLargePicture([SELF](Ref<gfx::Image> picture) { // may be called again, with a newer picture
        // Without a picture no report is opened, as a null picture would make the report ask the
        // player to attach one. Once the profile is closing, IsExpanded keeps a later call from
        // opening a second report.
        if (!picture || !IsExpanded()) return;
        Hide(); // the profile may be in front of another screen
        ReportWidget::OpenForPicture(avatarID, picture);
    });
}

// ---- other screens, and visits

void SocialInfoWidget::OnClickFameInfo() { WidgetManager::Instance().Show("Fame Info Widget"); }

void SocialInfoWidget::Visit(bool itsHouse) {
    // A second tap while the profile closes, or a tap while another state is active, must not
    // start another journey.
    if (!IsExpanded() || UIManager::Instance().GetCurrentState() != UIState::GUIView) return;
    auto preview = Preview();
    // A null result means that the visit is allowed; otherwise it is the text of the alert, and
    // the profile stays open.
    if (auto* alert = Visiting::WhyNotTravel(preview->LevelPoint))
        return WidgetManager::Instance().Alert(AlertMessageType::Info, alert);
    Hide();
    UIManager::Instance().ChangeToBasicState();
    // The preview is still at hand here because the local reference keeps it alive after the
    // profile has been hidden.
    SceneHelper::LeaveTown(preview->TownId, itsHouse);
}
