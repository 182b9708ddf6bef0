/*
 * Fills a profile from cached social data or, if there is no fresh entry, from a response that
 * arrives later through FetchData. Both paths end in FetchDataToView, which shows either the
 * details or an alert for an unknown player. The derived screens extend ShowBaseInfo, so it must
 * run only while Preview isn't null. The avatar's model depends on two events that can come in
 * either order, the arrival of the data and the end of the opening animation.
 */
#include "features/profile/profile_screen.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/friends/friend_widget.h"
#include "features/guild/my_guild_info_widget.h"
#include "features/profile/my_social_info_widget.h"
#include "features/profile/social_info_widget.h"
#include "net/net_message_context.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/lookup.h"
#include "protocol/table.h"
#include "requests/avatar/profile_requests.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/social/social_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/pictures/guild_emblem_view.h"
#include "ui/framework/pictures/head_pictures.h"
#include "ui/framework/previews/look_views.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(ProfileScreen, PopupBaseType1, (), (OnClickGuildInfo))

const char* ProfileScreen::ScreenIdFor(int64_t avatarID) {
    return IsMe(avatarID) ? MySocialInfoWidget::Id : SocialInfoWidget::Id;
}

// The screen is found by its ID, which doesn't tell which player it shows, so the avatar ID is
// compared too. If the profile of player 7 is open, asking for player 8 gives null.
Ptr<ProfileScreen> ProfileScreen::Of(int64_t avatarID) {
    auto screen = WidgetManager::Instance().Get<ProfileScreen>(ScreenIdFor(avatarID));
    return screen && screen->avatarID == avatarID ? screen : nullptr;
}

void ProfileScreen::OnSetupView() {
    waitPanel->Bind(requests->Lock.AsStream());
    if (isExistBackWidget) UseBackscreen();
    ResetLayOut();
}

// Clicks during the opening or closing animation are ignored. With a screen behind it the profile
// just hides; otherwise the basic state is restored first, and only then may the friend list open
// on top of it.
void ProfileScreen::OnClickClose() {
    if (!IsExpanded()) return;
    if (isExistBackWidget) return Hide();
    UIManager::Instance().ChangeToBasicState();
    if (isConnectFromFriend) FriendWidget::Open();
}

// ---- the data

Ref<Orvo::AvatarPreview> ProfileScreen::Preview() const { return socialData ? socialData->AvatarInfo : nullptr; }

// Also serves to load the profile again. The old data is replaced at once, so Preview can be null
// from here until FetchData runs. If the lock is already taken, no second request is sent.
void ProfileScreen::ResetLayOut() {
    UpdateFrameEvent();
    socialData = SocialData::FindFresh(avatarID);
    if (socialData) return FetchDataToView();
    baseInfo->SetActive(false);
    if (requests->TryLock()) NetworkHelper::SendAvatarPreview(avatarID)->Unlock(requests);
}

// Responses for another player are dropped, and so is a second one after the data has been set. If
// there is still no preview after this, FetchDataToView reports an unknown player.
void ProfileScreen::FetchData(int64_t fetchedAvatarID) {
    if (fetchedAvatarID != avatarID || socialData) return;
    socialData = At(DataManager::Instance().SocialInfos, avatarID);
    FetchDataToView();
}

void ProfileScreen::FetchDataToView() {
    baseInfo->SetActive(bool(Preview()));
    if (Preview()) return ShowBaseInfo();
    WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Alert_UnknownUser");
}

void ProfileScreen::ShowBaseInfo() {
    auto preview = Preview();
    // This must come before ShowFace, which may take its picture from the look that is set here.
    SetCharacterAppearence();
    nickname->text = preview->Nickname;
    shardName->text = preview->ShardName;
    ShowFace();
    portrait->SetLevel(preview->LevelPoint);
    int mostFriends = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::GameFriendCountMax);
    auto& data = DataManager::Instance(); // the player's own number of friends may have changed since the preview
    int known = avatarID == data.MyAvatarID ? data.MyAvatar->GameFriendCount : preview->GameFriendCount;
    // With 12 friends and a limit of 50, the label reads "12/50".
    friends->text = ToNumberString(known) + "/" + ToNumberString(mostFriends);
    followers->text = ToNumberString(preview->FollowerCount);
    UpdateGuildInfo();
}

// Shows the picture that the player has uploaded or, if there is none, how their avatar looks now.
void ProfileScreen::ShowFace() {
    auto& data = DataManager::Instance();
    auto head = avatarID == data.MyAvatarID ? data.MyAvatar->Head : Preview()->Head;
    // For the player's own avatar the head comes from the live data, like the number of friends,
    // so a change shows without a new preview.
    if (head && head->HeadId() == EngineUtil::UploadedHead) return portrait->SetHead(avatarID, head);
    LookViews::Instance().TakeAvatarPicture(avatarLookView->avatarAppearence, face);
    portrait->SetPicture(face);
}

void ProfileScreen::ShowFame(int32_t fameRef) {
    constexpr int32_t defaultFameRef = 1;
    // A reference of 0 means that no fame has been chosen, and row 1 is shown instead.
    auto fame = Row<Blueprint::Fame>(fameRef != 0 ? fameRef : defaultFameRef);
    fameIcon->spriteName = fame->FameIcon + "_30";
    fameName->text = L10N(fame)->ExtName;
}

void ProfileScreen::ShowCreditStanding(int32_t penaltyPoint) {
    // The limit itself already counts as bad: if it is 10, then 9 points are normal and 10 are
    // bad.
    bool isGood = penaltyPoint < BlueprintStorage::GetConstantInt(Blueprint::ConstantType::PenaltyBadGradePoint);
    penaltyDesc->text = StringUtil::GetUIString(isGood ? "CreditPoint_stat_normal" : "CreditPoint_stat_bad");
    penaltyDesc->color = Color::Of(isGood ? 0x7A8A1E : 0xFF0000);
}

// Shows a special frame for players who are honoured in an event. The server decides when that ends.
void ProfileScreen::UpdateFrameEvent() {
    bool isHonoured = bool(FindBy(
        DataManager::Instance().MyAvatar->ProfileFrameEventList, &Orvo::ProfileImageFrameEvent::AvatarId, avatarID));
    lookBackground->spriteName = isHonoured ? "Raft_Boxbg04Youtube" : "Raft_Boxbg02";
    frameEvent->SetActive(isHonoured);
}

// ---- the guild

void ProfileScreen::UpdateGuildInfo() {
    ShowGuild(Preview()->GuildId, Preview()->GuildName, Preview()->GuildLv, Preview()->Emblem);
}

// Keeps the ID for OnClickGuildInfo, so a click opens the guild that is on display. An ID of 0 or
// less switches to the view for players without a guild; the labels are still written, but the
// view that holds them is inactive.
void ProfileScreen::ShowGuild(int64_t guildID, const std::string& name, int level, Ref<Orvo::GuildEmblem> emblem) {
    shownGuildID = guildID;
    guildView->SetActive(guildID > 0);
    noGuild->SetActive(guildID <= 0);
    guildName->text = name;
    guildLevel->text = std::to_string(level);
    guildView->GetInChildren<GuildEmblemView>()->UpdateView(emblem);
}

void ProfileScreen::OnClickGuildInfo() {
    Hide(); // the profile may be in front of another screen
    MyGuildInfoWidget::ShowGuild(shownGuildID);
}

// ---- the avatar's model
// The model is shown from the end of the opening animation until the screen closes.

void ProfileScreen::SetCharacterAppearence() {
    // If the data arrives during the opening animation, the look is only stored, and OnEndExpand
    // shows it. If it arrives later, that call has already passed, so the model must be shown
    // here.
    auto look = New<CharacterAppearenceData>();
    look->CopyFrom(Preview()->Gender, Preview()->Outfit);
    avatarLookView->avatarAppearence = look;
    if (State() == Expanded) ShowLook();
}

void ProfileScreen::ShowLook() {
    // The animation can end before the profile has arrived. SetCharacterAppearence then calls this
    // again.
    if (!avatarLookView->avatarAppearence) return;
    avatarLookView->ShowAppearence(/*ignoreReset=*/false, /*viewportSize=*/1);
    figure->texture = LookViews::Instance().characterViewRT;
}

void ProfileScreen::OnBeginShrink() {
    avatarLookView->HideAppearence();
    // The texture belongs to the shared LookViews, so the screen lets go of it once its model is
    // hidden.
    figure->texture = nullptr;
}
