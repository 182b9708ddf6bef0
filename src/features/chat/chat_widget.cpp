/*
 * Runs the sliding chat window: one list and one input field serve three chats, and the selected
 * tab decides which ChatData they work on. ActiveTab is the central step: it picks the tab, lets
 * UpdateSections switch the visible parts and the draft, and has ShowNewestLines fill the list.
 * After that, OnUpdateState either locks the chat so that its lines stay put, or shows the new
 * ones. Text goes from OnSubmit through the word check to SendLine, and comes back to the field or
 * its draft if it is refused. The visitor view is a mode held in showsVisitors.
 */
#include "features/chat/chat_widget.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/game/world_scene_data.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/object/parse.h"
#include "engine/ui/scroll_view.h"
#include "features/chat/chat_slot.h"
#include "features/chat/megaphone_widget.h"
#include "features/chat/spoken_words.h"
#include "features/chat/visitor_view.h"
#include "net/net_message_context.h"
#include "platform/in_game_tools.h"
#include "platform/text/text_service.h"
#include "protocol/chat.h"
#include "protocol/guild.h"
#include "protocol/table.h"
#include "requests/guild/guild_requests.h"
#include "requests/social/chat_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/penalties.h"
#include "state/data_manager.h"
#include "state/guild/guild_data.h"
#include "state/session/player_local_data.h"
#include "state/social/chats.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/town_data.h"
#include "ui/framework/lists/cui_list_view.h"
#include "ui/framework/screen_messages.h"
#include "ui/framework/tooltips/text_tooltips.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/scene/ground.h"

COMPONENT(ChatWidget, PopupBaseSlideH, (lineTemplate),
    (OnClickTab, OnClickGuildLevelLock, OnClickChannel, OnClickNotiMsg, OnClickVisitor, OnClickGuild, OnClickEmotionBtn,
        OnClickMegaphone, OnSubmit, OnClickChatLock, OnClickReturnChat))

static PlayerLocalData& Local() { return *DataManager::Instance().Local; }

// The order of `kinds` must match the enum Tab, because the tab's number is the index: GuildTab is
// 2 and gives ChatType::GUILD.
static ChatData& ChatOfTab(int tab) {
    constexpr ChatType kinds[] = {ChatType::GLOBAL, ChatType::TOWN, ChatType::GUILD};
    return Chats::Of(kinds[tab]);
}

ChatData& ChatWidget::Chat() const { return ChatOfTab(tabs->Current()); }

// Prepares the list without filling it. The callbacks call Chat() whenever they run, so the same
// list follows the selected tab and needn't be rebuilt for another chat.
void ChatWidget::OnStart() {
    lastSeenAt[GuildTab] = Local().GetTime(PlayerLocalData::Key::ChatLastLog_Guild);
    list = CUIListView::Of(lines, lineTemplate, scrollBar);
    auto widget = Ptr(this);
    list->OnGetItemCount = [widget] { return widget->Chat().buffer.GetCount(); };
    list->OnUpdateItem = [widget](int index, Ptr<SceneObject> item) {
        item->Get<ChatSlot>()->UpdateView(widget->Chat().buffer.Peek(index));
    };
}

// ActiveTab must come before the updates below it: the guild lock and the input lock depend on the
// selected tab, and the visitor mark depends on showsVisitors, which ActiveTab resets.
void ChatWidget::OnUpdateView() {
    chatInput->defaultText = StringUtil::GetUIString("Tutorial_Chat");
    RefreshChatChannel();
    ActiveTab(UIManager::Instance().GetTabIndex(UITabs::Chat));
    UpdateTownVisitor(/*isNew=*/false);
    UpdateLevelLock();
    UpdateInput();
}

// Closes the menus that the chat would cover. If nothing is selected, doesn't call DeselectObject, because the camera
// would stop following a walking character.
static void CloseMenusOfTown() {
    auto& ui = UIManager::Instance();
    if (ui.GetSelectedTarget()) return ui.DeselectObject();
    ui.HideActionMenu();
    ui.ClearFishingTarget();
}

void ChatWidget::OnBeginExpand() {
    CloseMenusOfTown();
    TellScreen("Main HUD Widget", "HideSocialMenu");
    WidgetManager::Instance().Hide("Emotion Widget");
    emotion->SetActive(UIManager::Instance().GetCurrentState() != UIState::PondFishing);
    penaltyMark->SetActive(Penalties::IsPenaltyBlock(Blueprint::PenaltyLimitActionType::ChatMegaphoneSend));
}

// Only the guild chat's time is stored, and OnStart reads it back. The main HUD is told last, when
// the new time is already in the local data.
void ChatWidget::OnBeginShrink() {
    AddWaitingLines();
    lastSeenAt[tabs->Current()] = ServerClock->Now();
    Local().Set(PlayerLocalData::Key::ChatLastLog_Guild, lastSeenAt[GuildTab]);
    TellScreen("Main HUD Widget", "UpdateLastChatTime");
}

// Adds the lines that had to wait while the player was reading older ones.
void ChatWidget::OnSwitchedOff() { AddWaitingLines(); }

void ChatWidget::OnClickClose() {
    if (IsExpanded()) Hide();
}

// ---- tabs

void ChatWidget::OnClickTab() { ActiveTab(tabs->Current()); }

// The tab is selected before UpdateSections, which asks the tab bar for the current one.
// ShowNewestLines comes after it, because it fills the list only if chatView is active.
void ChatWidget::ActiveTab(int tab) {
    AddWaitingLines();
    bool hasTownChat = DataManager::Instance().Town->ChatGroupState == Orvo::ChatGroupState::On;
    tabs->Find(std::to_string(TownTab))->SetActive(hasTownChat);
    tabs->Get<GridLayout>()->Reposition();
    // The saved tab can be the town's although this town has no chat. The world chat then takes
    // its place, and the corrected number is what gets saved and passed to the script.
    if (tab == TownTab && !hasTownChat) tab = GlobalTab;
    tabs->Select(tab);
    UIManager::Instance().SetTabIndex(UITabs::Chat, tab);
    showsVisitors = false;
    UpdateSections();
    ShowNewestLines();
    CallScript("ActiveTab", {tab});
}

// isHeard is false only in the guild tab of a player without a guild. In that case, noGuild
// replaces both the lines and the input.
void ChatWidget::UpdateSections() {
    bool hasGuild = DataManager::Instance().MyAvatar->Guild->HasJoinGuild(), isHeard = !IsTab(GuildTab) || hasGuild;
    chatView->SetActive(isHeard && !showsVisitors);
    inputSection->SetActive(isHeard && !showsVisitors);
    noGuild->SetActive(!isHeard);
    visitors->SetActive(showsVisitors);
    // Tab changes and UpdateGuildTab both pass through here, so a text typed for the old guild
    // doesn't stay in the field for the new one.
    SwitchDraft();
    channelView->SetActive(IsTab(GlobalTab));
    visitorButton->SetActive(IsTab(TownTab) && !showsVisitors);
    guildButton->SetActive(IsTab(GuildTab));
    guildButtonText->text = StringUtil::GetUIString(hasGuild ? "Chat_ToGuild" : "FriendView_ToGuild");
    emblem->SetActive(hasGuild);
    if (hasGuild) emblem->UpdateView(GuildData::Mine()->Guild->Emblem);
}

// Until the player's level allows guilds, a lock replaces the guild tab.
void ChatWidget::UpdateLevelLock() {
    constexpr auto guild = Blueprint::PermitActionType::Guild;
    // In the guild tab itself, isOther is false, so guildTab and guildLock are both off.
    bool isOther = !IsTab(GuildTab), isLocked = isOther && !BlueprintStorage::CheckActionPermitLevel(guild);
    guildTab->SetActive(isOther && !isLocked);
    guildLock->SetActive(isLocked);
    guildLockLevel->text = StringUtil::GetLevel(BlueprintStorage::GetActionPermitLevel(guild));
}

void ChatWidget::OnClickGuildLevelLock() {
    WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_ItIsGuildChat");
}

// Other tabs need no update, because ActiveTab checks the guild again when the guild tab is
// opened.
void ChatWidget::UpdateGuildTab() {
    if (!IsTab(GuildTab)) return;
    UpdateSections();
    ShowNewestLines();
}

// Returns how many lines were added after `lastSeenAt`. The player's own lines, such as those sent with a megaphone,
// don't count.
static int CountUnseenLines(const ChatData& chat, DateTime lastSeenAt) {
    int count = 0;
    // Stops at the first line that isn't newer, which works because index 0 is the newest. With
    // lines from 10:05, 10:03 (the player's own) and 9:58, and lastSeenAt at 10:00, the result is
    // 1.
    for (int i = 0; i < chat.buffer.GetCount() && chat.buffer.Peek(i)->chatAddAt > lastSeenAt; ++i)
        count += !IsMe(chat.buffer.Peek(i)->senderID);
    return count;
}

// The current tab's time moves to now before the counting, so the lines on screen don't raise its
// badge. A tab that the player has left keeps its last time, and its badge counts from there.
void ChatWidget::MarkTabSeenAndUpdateBadges() {
    lastSeenAt[tabs->Current()] = ServerClock->Now();
    for (int tab : {GlobalTab, TownTab, GuildTab})
        tabs->SetBadge(tab, CountUnseenLines(ChatOfTab(tab), lastSeenAt[tab]));
}

// ---- lines

void ChatWidget::ShowNewestLines() {
    WidgetManager::Instance().Hide(TooltipChat::Id); // otherwise, the tooltip would stay behind when its line moves
    // Comes before the return below, so the chats are unlocked even if the list is hidden. It also
    // comes before `changes` is read, otherwise OnUpdateState would take the added lines for newer
    // ones and fill the list again.
    AddWaitingLines();
    if (!chatView->ActiveSelf()) return;
    if (!list->m_Panel) list->Init(); // not earlier, because the list can't measure its lines while it is hidden
    shownChanges = Chat().changes;
    empty->SetActive(Chat().buffer.GetCount() == 0);
    list->Reset();
}

// Unlocks all three chats, not just the current one: when OnClickTab runs, the tab bar already
// names the new tab, while the lock may be on the chat of the old one. The locks must be gone
// before the waiting lines are delivered.
void ChatWidget::AddWaitingLines() {
    for (int tab : {GlobalTab, TownTab, GuildTab}) ChatOfTab(tab).Unlock();
    Chats::DeliverWaitingLines();
    notice->SetActive(false);
}

// A small offset still counts as being at the newest line: at 8 new lines appear directly, at 13
// they have to wait.
bool ChatWidget::HasScrolledAway() const {
    constexpr float aLittle = 12;
    auto view = list->m_ScrollView; // disabled if all lines fit into the view
    return view && view->Enabled() && view->ScrollOffset().y > aLittle;
}

// Chooses between three cases. If the player reads older lines or has a tooltip open, the chat is
// locked. If the list is being dragged near the top, nothing changes until the drag ends.
// Otherwise the list is filled again, but only if the chat was locked or its `changes` differ from
// those shown.
void ChatWidget::OnUpdateState() {
    UpdateLevelLock();
    UpdateInput();
    // Stands before the return below, so the badges stay current while the visitors or noGuild
    // replace the lines.
    MarkTabSeenAndUpdateBadges();
    if (!chatView->ActiveSelf()) return;
    auto& waiting = DataManager::Instance().TempChat->buffer;
    const bool readsBack = HasScrolledAway();
    if (readsBack || WidgetManager::Instance().IsActive(TooltipChat::Id)) { // in both cases, the lines must not move
        Chat().TryLock();
        // An open tooltip alone holds the lines back without a notice, because the newest lines
        // are still in view.
        notice->SetActive(readsBack && waiting.GetCount() > 0);
        if (waiting.GetCount() > 0) noticeText->text = waiting.Peek(0)->message;
    } else if (!list->m_ScrollView->IsDragged() && (Chat().IsLocked() || Chat().changes != shownChanges))
        ShowNewestLines();
}

void ChatWidget::OnClickNotiMsg() { ShowNewestLines(); }

// Finds the line by identity, since its index grows with each newer line. If it isn't in the
// current tab's chat, nothing is redrawn.
void ChatWidget::Refresh(Ref<ChatMessage> line) {
    for (int i = 0; i < Chat().buffer.GetCount(); ++i)
        if (Chat().buffer.Peek(i) == line) list->Refresh(i);
}

// Switches between original and translation without a request if a translation for the current
// locale is stored. After a change of locale, a translated line first returns to the original, and
// the next call fetches a new translation.
void ChatWidget::TranslateChatMessage(Ref<ChatMessage> line) {
    std::string locale = Local().Get(PlayerLocalData::Key::Setting_Locale, "");
    bool isKnown = !line->translateMsg.empty() && line->translateLocale == locale;
    if (line->isTranslate || isKnown) {
        line->isTranslate = !line->isTranslate;
        return Refresh(line);
    }
    StartRoutine(StringUtil::GetTranslateString(line->message, [SELF, line, locale](std::string translation) {
        // An empty translation leaves the original on screen, and isKnown stays false, so the next
        // call asks again.
        line->isTranslate = !translation.empty();
        line->translateMsg = translation;
        line->translateLocale = locale;
        Refresh(line);
    }));
}

// ---- channels

void ChatWidget::RefreshChatChannel() {
    // The drop-down works with positions, the setting with IDs. If the rows have the IDs 3, 5 and
    // 9 and the chosen one is 5, index becomes 1. An ID that isn't in the table selects the first
    // row.
    int chosen = Local().Get(PlayerLocalData::Key::ChatChannel, 0), index = 0;
    std::vector<std::string> names;
    channels.clear();
    for (auto [id, row] : Table<Blueprint::ChatChannel>()) {
        if (id == chosen) index = int(channels.size());
        channels.push_back(id);
        names.push_back(L10N(row)->ChannelName);
    }
    channel->SetOptions(names, index);
}

void ChatWidget::OnClickChannel() {
    int chosen = channels.at(size_t(channel->Current()));
    // Fills the list again from the stored setting, so the drop-down shows the stored channel and
    // not merely the tapped one.
    NetworkHelper::SendChatChannelSwitch(chosen)->Then(object, [SELF] { RefreshChatChannel(); });
}

// ---- who is in the town

void ChatWidget::OnClickVisitor() {
    showsVisitors = true;
    newVisitor->SetActive(false);
    UpdateSections();
    visitors->UpdateViews();
}

void ChatWidget::OnClickReturnChat() { ActiveTab(TownTab); }

// The tab is saved before Show, because OnUpdateView opens the saved one. OnClickVisitor has to
// come last, because ActiveTab sets showsVisitors back to false.
void ChatWidget::OpenVisitorView() {
    UIManager::Instance().SetTabIndex(UITabs::Chat, TownTab);
    if (State() == Shrinked) Show();
    ActiveTab(TownTab);
    OnClickVisitor();
}

// While the visitors are on screen, their list is updated and no mark is needed. Otherwise the
// mark also appears for an online friend who is still new, even if isNew is false.
void ChatWidget::UpdateTownVisitor(bool isNew) {
    if (showsVisitors) return visitors->UpdateViews();
    bool isAnyNew = isNew || std::ranges::any_of(
                                 AvatarManager::Instance().OnlineFriends, [](auto& avatar) { return avatar->IsNew; });
    newVisitor->SetActive(isAnyNew);
}

// ---- opening other screens

void ChatWidget::OnClickGuild() {
    auto& data = DataManager::Instance();
    if (data.IsInMyTown()) {
        // Indoors there is no ground to search, so the camera stays where it is and only the guild
        // list opens.
        auto ground = data.IsOutdoor() ? GameManager->Scene->GetGround() : nullptr;
        if (ground && ground->guildHouse)
            GameManager->Scene->CameraController->SetLookAtTarget(ground->guildHouse->WorldPosition());
        return UIManager::Instance().ChangeToGUIView("Guild Widget", GUIViewOption::Default,
            [](Ptr<WidgetBase> guilds) { guilds->object->SendRequired("StartWithList", {}); });
    }
    if (data.MyAvatar->Guild->HasGuild())
        return UIManager::Instance().ChangeToGUIView("MyGuildInfo Widget", GUIViewOption::Default);
    WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_UseOnlyMyTown");
}

void ChatWidget::OnClickEmotionBtn() { TellScreen("Main HUD Widget", "OnClickEmotion"); }

void ChatWidget::OnClickMegaphone() {
    UIManager::Instance().DeselectObject();
    WidgetManager::Instance().Show<MegaphoneWidget>();
}

// ---- speaking

// Shows the input field, or why it is locked. Only the world chat requires a level, and a pause between two lines.
void ChatWidget::UpdateInput() {
    constexpr auto permit = Blueprint::PermitActionType::Chat;
    bool isTooEarly = !BlueprintStorage::CheckActionPermitLevel(permit);
    TimeSpan pause = canSendAt - ServerClock->Now();
    bool isLocked = IsTab(GlobalTab) && (isTooEarly || pause.ticks > 0);
    inputView->SetActive(!isLocked);
    lockView->SetActive(isLocked);
    // The added 0.9 seconds keep the countdown from dropping below one second too early: with 0.1
    // seconds left, a full second is passed on, and with 2.3 seconds, 3.2.
    if (isLocked)
        lockText->text = isTooEarly ? StringUtil::GetLevel(BlueprintStorage::GetActionPermitLevel(permit))
                                    : StringUtil::GetShortTimeSpanString(pause + Seconds(0.9));
}

// Explains only the pause. If the level is too low, the lock's label already shows the required
// one.
void ChatWidget::OnClickChatLock() {
    if (BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::Chat))
        WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Alert_ChatLimitTime");
}

// Returns the ID of the town or guild that a line in this tab is meant for, or 0 in the world chat. If this ID changes
// while the text is being checked, the line isn't sent, because other people would read it.
static int64_t TownOrGuildOf(int tab) {
    if (tab == ChatWidget::TownTab) return DataManager::Instance().SceneInfo->TownID; // 0: the player is travelling
    return tab == ChatWidget::GuildTab ? GuildData::Mine()->Id() : 0;
}

// Shows the unsent text that is meant for the current tab. Each town, each guild and the world chat have their own,
// otherwise the player could send it to other people by mistake.
void ChatWidget::SwitchDraft() {
    // Going from the world chat to guild 57 changes the key from (0, 0) to (2, 57): the field's
    // text is stored under the first, and the text of the second is loaded, or an empty one if
    // there is none. draftFor starts as (0, 0), the key of the world chat.
    const Readers readers(tabs->Current(), TownOrGuildOf(tabs->Current()));
    if (readers == draftFor) return;
    drafts[draftFor] = chatInput->value;
    draftFor = readers;
    chatInput->Set(drafts[readers]);
}

void ChatWidget::OnSubmit() {
    std::string typed(Trimmed(chatInput->value));
    if (typed.empty()) return;
    chatInput->Set("");
    // The field is emptied before the check ends, so the player can go on typing. A refused text
    // returns only to an empty field or an empty draft, so it never overwrites something newer,
    // and it goes to the readers it was typed for even if the tab has changed.
    auto giveBack = [SELF, typed, readers = draftFor] {
        if (!object) return;
        if (readers == draftFor && chatInput->value.empty()) chatInput->Set(typed);
        if (readers != draftFor && drafts[readers].empty()) drafts[readers] = typed;
    };
    const int tab = tabs->Current();
    // The tab and its listeners are remembered at the moment of submitting, because the player may
    // switch tabs or travel before the check answers.
    auto say = [SELF, tab, listeners = TownOrGuildOf(tab), giveBack](std::string text, bool penalty) {
        if (!object) return;
        if (TownOrGuildOf(tab) == listeners)
            SendLine(tab, text, penalty, giveBack);
        else
            giveBack();
    };
    GameManager->Tools->StartRoutine(SpokenWords::Check(typed, say, giveBack)); // continues even if the chat is closed
}

// If the server refuses the line, the text returns to the input field, and the player can retry immediately.
void ChatWidget::SendLine(int tab, std::string text, bool penalty, Action<> onFailure) {
    Ref<NetMessageContext> sent;
    if (tab == GlobalTab) {
        int pause = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::ChatChannelSendCoolTimeSec);
        // The pause begins when the line is sent, not when the server answers, so a second line
        // can't slip in between.
        canSendAt = ServerClock->Now() + Seconds(pause);
        sent = NetworkHelper::SendChatChannelSend(text, penalty);
    } else if (tab == TownTab)
        sent = NetworkHelper::SendChatGroupSend(text, penalty);
    else if (GuildData::Mine()->HasJoinGuild())
        sent = NetworkHelper::SendGuildChatSend(GuildData::Mine()->Id(), text);
    if (sent)
        sent->OnFailure(object, [SELF, tab, onFailure] {
            if (tab == GlobalTab) canSendAt = {};
            onFailure();
        });
    // Jumps to the newest line even if the player had scrolled back.
    if (IsExpanded()) ShowNewestLines();
}
