/*
 * Shows a hall of fame: up to three ranked players and a panel of comments. SendFameHallRequest
 * takes a hall from the cache or the server, SetFameHallRecord draws the tabs and places, and then
 * the comments are requested or laid out again. These steps share fameHallData, which is null when
 * there is no data for the hall, so they check it or rely on their caller's check. Local settings
 * hold the choice to hide comments and the end of the pause between two comments.
 */
#include "features/rankings/fame_hall_view.h"
#include "core/game/server_clock.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/object/text_marks.h"
#include "engine/time/local_clock.h"
#include "engine/ui/grid_layout.h"
#include "engine/ui/ui_touches.h"
#include "features/chat/chat_slot.h"
#include "features/rankings/doddle_widget.h"
#include "features/rankings/ranking_widget.h"
#include "net/net_message_context.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/list_search.h"
#include "protocol/lookup.h"
#include "protocol/table.h"
#include "requests/social/ranking_requests.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/penalties.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "state/social/ranking_list_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/labels/player_facts.h"
#include "ui/framework/layout/t_align.h"
#include "ui/framework/previews/look_views.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/screens/avatar_info.h"

COMPONENT(FameHallPlace, Component)
COMPONENT(FameHallView, Component, (commentTemplate),
    (OnClickFameHallCategoryTab, OnClickPlayerInfo, OnClickFameHallComment, OnClickFameHallCommentVisible))

using HallSetting = PlayerLocalData::Key;

// ---- a place

void FameHallPlace::SetFameRankerView(const Orvo::FameHallRecord& ranker, int32_t fameRef, int place) {
    look->avatarAppearence = New<CharacterAppearenceData>();
    look->avatarAppearence->CopyFrom(ranker.Gender, ranker.Outfit);
    look->ShowFameHallAppearence(place);
    // The figure is drawn into a texture that belongs to the place, so the same index, counted
    // from 0, must be used for `look` and for the texture.
    figure->texture = At(LookViews::Instance().fameHallRenderTexDic, place);
    name->text = ranker.Nickname.empty() ? StringUtil::GetUIString("FameHall_NotFindMember") : ranker.Nickname;
    points->text = ToNumberString(ranker.Score);
    portrait->SetHead(ranker.AvatarId, ranker.FameHead);
    portrait->SetLevel(ranker.LevelPoint);
    FameGrades::ShowIcons(fameIcons, fameRef, "_30");
    SetActive(true);
}

void FameHallPlace::Clear(int place) {
    look->HideFameHallAppearence(place);
    figure->texture = nullptr;
    SetActive(false);
}

// ---- a hall

Ptr<RankingWidget> FameHallView::Screen() const { return object->GetInParents<RankingWidget>(); }

void FameHallView::RefreshFameHall() {
    tabs->Select(0);
    SendFameHallRequest();
}

void FameHallView::SendFameHallRequest() {
    constexpr int FameQuestions = 2;
    Screen()->SetFAQLink(FameQuestions);
    // The old hall's comments go at once, not when the new data arrives.
    RemoveAllComment();
    if (DataManager::Instance().Ranking->IsCachedFameHallData(HallNo())) return SetFameHallRecord();
    Screen()->LockScreenDuring(NetworkHelper::SendFameHallRecord(HallNo()))->Then(object, [SELF] {
        SetFameHallRecord();
    });
}

void FameHallView::SetFameHallRecord() {
    auto& rankings = *DataManager::Instance().Ranking;
    fameHallData = rankings.GetFameHallData(HallNo());
    auto highest = rankings.GetFameHallData(1);
    ChangeFameHallTab(highest ? highest->FameRef : 0);
    UpdateFameHallView();
    if (fameHallData) SendFameHallCommentRefresh();
}

void FameHallView::ChangeFameHallTab(int32_t highestFameRef) {
    for (int index = 0; auto& tab : tabs->object->Children()) {
        // Each tab is one grade lower than the one before: if hall 1 has FameRef 12, the first
        // tabs get rows 12, 11 and 10. A tab without a row is hidden, but still counts in `index`.
        auto fame = Row<Blueprint::Fame>(highestFameRef - index);
        tab->SetActive(bool(fame));
        if (fame) {
            tabs->SetText(index, L10N(fame)->ExtName);
            for (const char* look : {"On", "Off"}) {
                tab->Find(std::string(look) + "/Icon")->Get<SpriteView>()->spriteName = fame->FameIcon + "_30";
                tab->Find(look)->Get<TAlign>()->SetDirty();
            }
        }
        ++index;
    }
    // Runs after the loop, because hidden tabs change where the others go.
    tabs->Get<GridLayout>()->Reposition();
}

void FameHallView::UpdateFameHallView() {
    auto records = fameHallData ? OrEmpty(fameHallData->RecordList) : New<List<Ref<Orvo::FameHallRecord>>>();
    empty->SetActive(records.empty());
    for (int place = 0; auto& spot : {first, second, third}) {
        // Clears first, so a place without a record doesn't keep the previous hall's player. With
        // two records, the third place stays hidden.
        spot->Clear(place);
        if (place < int(records.size())) spot->SetFameRankerView(*records[place], fameHallData->FameRef, place);
        ++place;
    }
    SetFameHallCommentBtn();
}

void FameHallView::OnClickPlayerInfo(Ptr<SceneObject> place) {
    // The object's name starts with its place number, so '1' gives index 0 and '3' gives 2. Only
    // filled places are active, so the index exists in RecordList.
    int index = int(place->name.at(0) - '1');
    int64_t who = fameHallData->RecordList[index]->AvatarId;
    if (who != 0) Screens::ShowAvatarInfo(who);
}

// ---- comments

static bool AreCommentsShown() { // false if the player has hidden them, or parental control forbids them
    auto& data = DataManager::Instance();
    return data.Local->Get(HallSetting::FameHallComment_Show, /*otherwise=*/true) &&
           !data.MyAvatar->IsParentControlValue(Orvo::ParentControlMode::ProtectChat);
}

void FameHallView::SendFameHallCommentRefresh() {
    // Comments with less than one second left count as stale and are requested again. A new list
    // enters through ChangeFameHallCommentData, not here.
    bool isFresh = fameHallData->Comment && (fameHallData->Comment->ExpireAt - ServerClock->Now()).Seconds() >= 1;
    if (isFresh) return ResetComments();
    Screen()->LockScreenDuring(NetworkHelper::SendFameHallRefreshComment(fameHallData->TurnId, HallNo()));
}

void FameHallView::ChangeFameHallCommentData(Ref<Orvo::FameHallComment> data) {
    if (!fameHallData) return;
    fameHallData->Comment = data;
    ResetComments();
}

// Needs fameHallData, because the routine reads it without a check.
void FameHallView::ResetComments() {
    RemoveAllComment();
    if (AreCommentsShown()) layingOut = StartRoutine(UpdateFameHallComment());
}

void FameHallView::RemoveAllComment() {
    // Stops the routine before clearing, or it would go on adding the old list's comments to the
    // emptied panel.
    if (layingOut) layingOut->Stop();
    for (auto& comment : panel->Children()) Destroy(comment);
    commentDepth = 0;
}

Routine FameHallView::UpdateFameHallComment() {
    constexpr float pause = 0.3f;
    // The routine holds on to this list between its pauses. A comment sent meanwhile doesn't
    // disturb the loop, because WithNewComment makes a new list instead of changing this one.
    auto comment = fameHallData->Comment;
    auto items = comment ? OrEmpty(comment->CommentList) : New<List<Ref<Orvo::FameHallCommentItem>>>();
    for (auto& item : items) {
        // Skipped before the pause, so a blocked writer causes no delay.
        if (DataManager::Instance().IsBlockUser(item->WriterId)) continue;
        FameHallAddComment(*item);
        YIELD(WaitForSeconds(pause));
    }
}

static size_t MaxComments() {
    return size_t(BlueprintStorage::GetConstantInt(Blueprint::ConstantType::FameHallCommentMax));
}

void FameHallView::FameHallAddComment(const Orvo::FameHallCommentItem& comment) {
    // At the maximum, the first child makes room, because it is the oldest comment.
    if (panel->Children().size() >= MaxComments()) Destroy(panel->Children()[0]);
    auto slot = Instantiate(commentTemplate, panel)->Get<CommentSlot>();
    slot->strComment = comment.Text;
    slot->avatarId = comment.WriterId;
    // Depths run 0, 2, 4, with the texts at 1, 3, 5. The counter keeps rising when an old comment
    // is dropped, so the newest stays in front.
    slot->depth = 2 * commentDepth++; // the comment's text is one level in front of its background
}

void FameHallView::OnClickFameHallCommentVisible() {
    auto local = DataManager::Instance().Local;
    bool wasShown = local->Get(HallSetting::FameHallComment_Show, /*otherwise=*/true);
    local->Set(HallSetting::FameHallComment_Show, !wasShown);
    hideMark->SetActive(wasShown);
    UITouches->IgnoreSecondTap(visible);
    if (fameHallData) ResetComments();
}

// ---- writing a comment

void FameHallView::SetFameHallCommentBtn() {
    auto& data = DataManager::Instance();
    bool hasHall = fameHallData && !OrEmpty(fameHallData->RecordList).empty();
    bool isProtected = data.MyAvatar->IsParentControlValue(Orvo::ParentControlMode::ProtectChat);
    bool isBarred = Penalties::IsPenaltyBlock(Blueprint::PenaltyLimitActionType::FameHallCommentAdd);
    // Parental control removes the button altogether; a penalty or an empty hall leaves it visible
    // but disabled.
    button->SetActive(!isProtected);
    visible->SetActive(!isProtected && hasHall);
    hideMark->SetActive(!data.Local->Get(HallSetting::FameHallComment_Show, /*otherwise=*/true));
    penalty->SetActive(isBarred);
    buttonLabel->text = StringUtil::GetUIString("FameHall_Write_Btn");
    writeEnabler->enableButton = hasHall && !isBarred;

    // If more time is left than a pause can last, the device's clock was turned back. In that case, there is no pause.
    DateTime freeAt = data.Local->GetTime(HallSetting::Timestamp_FameComment);
    int pause = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::FameHallCommentAddCoolTimeSec);
    TimeSpan left = freeAt - LocalClock::Now();
    // With a pause of 60 s, 45 s left starts the countdown, while 0 or 3600 s leaves the button as
    // set above.
    if (left.Seconds() <= 0 || left.Seconds() > pause) return;
    writeEnabler->enableButton = false;
    // This function runs at each update of the hall, so a countdown may be running already, and
    // two of them would both write the label.
    if (coolingDown) coolingDown->Stop();
    coolingDown = StartRoutine(UpdateFameHallCommentCoolTime(freeAt));
}

Routine FameHallView::UpdateFameHallCommentCoolTime(DateTime freeAt) {
    while (freeAt > LocalClock::Now()) {
        buttonLabel->text = StringUtil::GetColonTimeSpanString(freeAt - LocalClock::Now());
        YIELD(WaitForRealSeconds(1));
    }
    // The time is up by now, so this call returns before it could start another countdown, and it
    // restores the label and the button.
    SetFameHallCommentBtn();
}

void FameHallView::OnClickFameHallComment() {
    if (!WidgetManager::Instance().IsActive(DoddleWidget::Id)) WidgetManager::Instance().Show<DoddleWidget>();
}

// Returns a copy of `items` with `item` at its end, because the old list may still be in use while the comments are
// laid out. If the hall is full, the oldest comment is dropped.
static List<Ref<Orvo::FameHallCommentItem>> WithNewComment(
    const List<Ref<Orvo::FameHallCommentItem>>& items, Ref<Orvo::FameHallCommentItem> item) {
    auto extended = New<List<Ref<Orvo::FameHallCommentItem>>>();
    for (auto& known : items) extended.push_back(known);
    // With a maximum of 20 and 20 known comments, the first is removed and the result has 20
    // again.
    if (extended.size() >= MaxComments()) extended.erase(&extended[0]);
    extended.push_back(item);
    return extended;
}

// Sends the comment. If the server accepts it, it appears in the hall, and the player can't write another for a while.
void FameHallView::SendFameHallComment(std::string comment) {
    // Keeps the hall that the comment was written for, because the player may switch to another
    // before the reply. The comment is then stored in `hall` but not shown.
    auto onAccepted = [SELF, hall = fameHallData, comment] {
        auto& data = DataManager::Instance();
        int pause = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::FameHallCommentAddCoolTimeSec);
        data.Local->Set(HallSetting::Timestamp_FameComment, LocalClock::Now() + Seconds(pause));
        // Saved at once, so that restarting the game doesn't end the pause.
        data.Local->Save();
        SetFameHallCommentBtn();
        auto item = New<Orvo::FameHallCommentItem>();
        item->WriterId = data.MyAvatarID;
        // Escaped so that markup characters appear as typed.
        item->Text = EscapeMarkup(comment);
        if (hall->Comment) {
            hall->Comment->ExpireAt = ServerClock->Now(); // the comments are fetched again the next time
            hall->Comment->CommentList = WithNewComment(OrEmpty(hall->Comment->CommentList), item);
        }
        if (hall == fameHallData && AreCommentsShown()) FameHallAddComment(*item);
    };
    // Needs fameHallData to be set. If the request fails, no pause starts and no comment is added.
    Screen()
        ->LockScreenDuring(NetworkHelper::SendFameHallComment(fameHallData->TurnId, HallNo(), comment))
        ->OnSuccess(object, onAccepted);
}
