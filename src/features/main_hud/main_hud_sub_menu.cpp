/*
 * Decides which menu buttons the player gets, where the settings column and the chat button stand,
 * and which badges and tips appear. The views first set the buttons for the town and then place
 * the column, whose position depends on them. ShowMenu slides the column and the chat button in
 * opposite roles: one comes in as the other moves aside. Badges are computed from the avatar's
 * data and local timestamps, and timers mark them as changed when a random box becomes due or the
 * last unread notice ends.
 */
#include "features/main_hud/main_hud_sub_menu.h"
#include "core/events/timer_manager.h"
#include "core/game/server_clock.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "features/avatar/emotion_widget.h"
#include "features/chat/chat_widget.h"
#include "features/main_hud/shown_town.h"
#include "features/rewards/floating_pond_message.h"
#include "foundation/go_action.h"
#include "foundation/math/random.h"
#include "platform/publisher/zentro_adapter.h"
#include "protocol/chat.h"
#include "protocol/craft.h"
#include "protocol/gacha.h"
#include "protocol/lookup.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/session/game_session_data.h"
#include "state/session/player_local_data.h"
#include "state/social/mail_boxes.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/hud_changes.h"
#include "ui/framework/items/new_clothes.h"
#include "ui/framework/widget_manager.h"
#include "world/effects/tip_icon_manager.h"

COMPONENT(MainHUDSubMenu, HUDPopUpMenu)

static constexpr float SettingDuration = 0.3f;

// ---- what the player has

static std::optional<DateTime> FirstRandomBoxDueAt() {
    std::optional<DateTime> first;
    for (auto& box : DataManager::Instance().MyAvatar->RandomBoxList)
        if (box->State == Orvo::RandomBoxState::Opened) first = std::min(first.value_or(box->ExpireAt), box->ExpireAt);
    return first;
}

static bool IsRandomBoxEnable() {
    auto tickets = DataManager::Instance().MyAvatar->Ticket;
    return FirstRandomBoxDueAt() || tickets->FindItemByRefType(Blueprint::TicketType::RandomBox) > 0;
}

static bool IsMailAvailable() {
    return DataManager::Instance().IsInMyTown() &&
           BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::Mail);
}

static bool IsNewMail() {
    auto me = DataManager::Instance().MyAvatar;
    // Either mailbox is enough for a badge, but only where the mail button can be used.
    return IsMailAvailable() && !(me->MailBox->Items.empty() && me->SocialMailBox->Items.empty());
}

// Returns the latest time at which an unopened notice ends, or DateTime() if there is none.
static DateTime LastNoticeEndsAt() {
    auto& data = DataManager::Instance();
    auto opened = data.Local->GetDictionary<int64_t, DateTime>(PlayerLocalData::Key::Notice_Mail_Data);
    DateTime last;
    for (auto& notice : data.MyAvatar->NoticeMailBox->Items)
        if (!opened.contains(notice->NoticeMailId)) last = std::max(last, notice->EndAt);
    return last;
}

static bool HasSkills() { // true from the first level at which a skill can be raised
    auto& data = DataManager::Instance();
    return bool(FindRow<Blueprint::Laboratory>([&](auto& row) { return row.LevLimit <= data.MyAvatar->Level; }));
}

// Without an unopened notice, the end is DateTime(), which isn't later than now, so the result is
// false.
static bool IsNewNotice() { return IsMailAvailable() && LastNoticeEndsAt() > ServerClock->Now(); }

// ---- the buttons

void MainHUDSubMenu::Start() {
    HUDPopUpMenu::Start();
    CloseWhenTapped(settingPanel->object);
}

void MainHUDSubMenu::UpdateButtonsForTown() {
    using Action = Blueprint::PermitActionType;
    auto permits = BlueprintStorage::CheckActionPermitLevel;
    auto& data = DataManager::Instance();
    bool isAtHome = data.IsInMyTown();
    fishKeepnet->SetActive(isAtHome && permits(Action::Fishing) && !data.MyAvatar->Keepnet.empty());
    randomBox->SetActive(isAtHome && IsRandomBoxEnable());
    // The rose button also appears in other residents' towns. The collection and friends buttons
    // depend on the permit level alone.
    rose->SetActive(GetShownTownKind() != ShownTown::Npc && permits(Action::Rose));
    collection->SetActive(permits(Action::ContentsCollection));
    skill->SetActive(isAtHome && HasSkills());
    survey->SetActive(isAtHome && data.MyAvatar->IsSupportedSurvey());
    mailBox->SetActive(isAtHome && permits(Action::Mail));
    settingPanel->SetActive(isAtHome && permits(Action::TownTrip));
    edit->SetActive(isAtHome && permits(Action::TownTrip) && (data.IsOutdoor() || data.IsInHome()));
    friends->SetActive(permits(Action::TownTrip));
}

void MainHUDSubMenu::UpdateView() {
    Hide();
    subMenuToggle = false;
    UpdateViewInPosition();
}

void MainHUDSubMenu::UpdateViewInPosition() {
    // Comes first, because SettingPanelY reads whether the edit button is active.
    UpdateButtonsForTown();
    Rearrange();
    // Outside the player's own town the column counts as closed even if the menu is open, which
    // keeps the chat button in its place.
    bool isColumnOpen = IsActive() && DataManager::Instance().IsInMyTown();
    InitSettingPanel(isColumnOpen);
    SetChatBtnView(!isColumnOpen);
    UpdateNewNotice();
}

void MainHUDSubMenu::ShowMenu(bool active) {
    HUDPopUpMenu::ShowMenu(active);
    auto& widgets = WidgetManager::Instance();
    if (active) {
        widgets.Hide(ChatWidget::Id);
        widgets.Hide(EmotionWidget::Id);
    }
    ShowSetting(active);
    if (widgets.IsActive(FloatingPondMessage::Id)) widgets.Get<FloatingPondMessage>()->ShowAutoButton(!active);
    UpdateNewNotice();
}

void MainHUDSubMenu::Hide() {
    HUDPopUpMenu::Hide();
    // Stops the column wherever it is. UpdateView then puts it in its closed position through
    // InitSettingPanel.
    Tween::Cancel(settingTweenID);
}

// Shows leaves that whirl up around every other button.
void MainHUDSubMenu::OnButtonsRising(const std::vector<Ptr<SceneObject>>& buttons) {
    // The random start decides whether the buttons at even or odd positions get leaves. Of four
    // buttons, these are 0 and 2, or 1 and 3.
    bool hasLeaves = Random::Range(0, 2) == 0;
    for (auto& button : buttons) {
        auto leaves = button->Find("LeafFX");
        if (!hasLeaves)
            leaves->SetActive(false);
        else if (!leaves->ActiveSelf())
            leaves->Get<SpriteLoop>()->PlayOnce();
        hasLeaves = !hasLeaves;
    }
}

void MainHUDSubMenu::Flash(Ptr<SceneObject> button) {
    if (button->ActiveSelf()) button->Find("FX")->Get<SpriteLoop>()->PlayOnce();
}

// ---- the column of mailbox, settings and editing

float MainHUDSubMenu::SettingPanelY(bool open) const {
    // The closed column is shifted by its full number of cells, the open one by a single cell.
    // With cells 100 high and a count of 3, closed gives -300 and open gives -100. The edit button
    // decides which count is used, so its state has to be up to date before this is called.
    size_t cells = edit->ActiveSelf() ? settingPanel->Cells().size() : settingPanel->object->Children().size();
    return -settingPanel->cell.y * float(open ? 1 : cells);
}

void MainHUDSubMenu::InitSettingPanel(bool open) {
    // A tween that is still running would move the panel away from the position set here.
    Tween::Cancel(settingTweenID);
    settingPanel->object->position = {0, SettingPanelY(open), 0};
    settingPanel->Reposition();
}

void MainHUDSubMenu::ShowSetting(bool open) {
    if (open) UpdateSettingNewIcon();
    Tween::Cancel(settingTweenID);
    // In other towns neither the column nor the chat button moves.
    if (!DataManager::Instance().IsInMyTown()) return;
    settingTweenID = Tween::MoveY(settingPanel->object, SettingPanelY(open), SettingDuration, TweenType::easeOutQuad);
    settingPanel->Reposition();
    SetChatBtnView(!open);
}

void MainHUDSubMenu::SetChatBtnView(bool shown) {
    constexpr float ShownX = -25, AsideX = 135;
    // Without this, two tweens could pull the button towards different positions when the menu is
    // toggled quickly.
    Tween::Cancel(chatTweenID);
    chatTweenID = Tween::MoveX(chat, shown ? ShownX : AsideX, SettingDuration, TweenType::easeOutQuad);
}

// ---- badges and tips

bool MainHUDSubMenu::UpdateNewIcons() {
    bool isAnyNew = false;
    auto mark = [&](Ptr<SceneObject> button, bool isNew) {
        // Clearing isNew for a hidden button also keeps it out of the return value, so the caller
        // isn't told of a badge that nobody can see.
        isNew &= button->ActiveSelf(); // guests and beginners don't have all of the buttons
        button->Find("New")->SetActive(isNew);
        isAnyNew |= isNew;
    };
    mark(fishKeepnet, !DataManager::Instance().MyAvatar->Keepnet.empty());
    mark(clothBag, NewClothes::IsAnythingNew());
    mark(randomBox, IsNewRandomBox());
    mark(mailBox, IsNewMail() || IsNewNotice());
    return isAnyNew;
}

void MainHUDSubMenu::UpdateSettingNewIcon() {
    setting->Find("New")->SetActive(ZentroAdapter::UnreadHelpshiftMessageCount() > 0);
}

static void ReplaceTimer(Ref<Disposable>& timer, DateTime time, Ref<GOAction<>> action) {
    // The callers run on each refresh. Without disposing of the old timer, every refresh would
    // leave another one behind.
    if (timer) timer->Dispose();
    timer = TimerManager::Instance().RunAt(time, std::move(action));
}

// Finds out whether the button needs a badge, and updates the tip and the timer on the way. A box
// that is due wins; otherwise the badge depends on whether a ticket arrived after the menu was
// last opened.
bool MainHUDSubMenu::IsNewRandomBox() {
    auto dueAt = FirstRandomBoxDueAt();
    const bool isReady = dueAt && *dueAt <= ServerClock->Now();
    // The button disappears with the last box, and its tip has to disappear, too.
    if (!isReady) TipIconManager::Instance().Hide(Blueprint::TipIconType::RandomBox);
    // Stands after the tip is hidden, so that the tip also goes away when the button is no longer
    // there.
    if (!randomBox->Active()) return false;
    if (isReady) {
        TipIconManager::Instance().Show(Blueprint::TipIconType::RandomBox, randomBox);
        return true;
    }
    // A box is open but not due yet. The timer has the badges computed again at that time, and
    // then isReady is true.
    if (dueAt) ReplaceTimer(randomBoxTimer, *dueAt, GOAction<>::New(object)->OnLive([] { HUDChanges->badges = true; }));
    using enum PlayerLocalData::Key;
    auto local = DataManager::Instance().Local;
    // A ticket from 10:00 is new if the menu was last opened at 9:30, but not if it was opened at
    // 10:05.
    return local->GetTime(Timestamp_NewRandomTicket) > local->GetTime(Timestamp_RandomMenuOpen);
}

void MainHUDSubMenu::UpdateNewNotice() {
    auto& tips = TipIconManager::Instance();
    // NoticeOpened suppresses only the tip. The mailbox badge in UpdateNewIcons doesn't look at
    // it.
    if (!IsNewNotice() || DataManager::Instance().GameSession->NoticeOpened)
        return tips.Hide(Blueprint::TipIconType::NewNotice);
    tips.Show(Blueprint::TipIconType::NewNotice, mailBox);
    auto onEnd = [self = Ptr(this)] { // a weak pointer, because the timer may run for days
        // If another notice has arrived by then, this call shows the tip again and sets a timer
        // for the new end.
        self->UpdateNewNotice();
        HUDChanges->badges = true;
    };
    ReplaceTimer(noticeTimer, LastNoticeEndsAt(), GOAction<>::New(object)->OnLive(onEnd));
}
