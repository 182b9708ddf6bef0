/*
 * Opens the screens and messages that report on quests, expired offers, full storage and shops,
 * and clears away the small widgets around the HUD. Screens that need a UI state of their own go
 * through ChangeToGUIView with a callback that fills them in. Quest screens that come at a bad
 * moment are handed to JobHelper::PushUI, together with a callback that makes the same call again.
 * Shops, and the storage notice for use on top of a screen, are shown through WidgetManager
 * directly.
 */
#include "characters/npcs/npc.h"
#include "characters/npcs/npc_manager.h"
#include "core/jobs/job_helper.h"
#include "core/locale/string_util.h"
#include "features/avatar/emotion_widget.h"
#include "features/chat/chat_widget.h"
#include "features/profile/profile_screen.h"
#include "features/quests/quest_popups.h"
#include "features/shops/currency/multi_shop_widget.h"
#include "features/storage/storage_full_widget.h"
#include "platform/eventlog/change_events.h"
#include "requests/orders/time_order_requests.h"
#include "requests/orders/willow_order_requests.h"
#include "requests/quests/term_quest_requests.h"
#include "requests/town/facility_attraction_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "ui/framework/popups/message_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/framework/widget_trigger_extensions.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action_controller.h"

void UIManager::ShowAvatarInfo(int64_t avatarID, bool isConnectFromFriend, bool isExistBackWidget) {
    // The callback copies the three arguments, so it doesn't depend on this call still being on
    // the stack when the screen is filled in.
    ChangeToGUIView<ProfileScreen>(ProfileScreen::IdFor(avatarID), GUIViewOption::HUD, [=](auto screen) {
        screen->avatarID = avatarID;
        screen->isConnectFromFriend = isConnectFromFriend;
        screen->isExistBackWidget = isExistBackWidget;
    });
}

// ---- quests

void UIManager::SelectQuestNpc(int32_t npcID, ActionButtonID actionButtonID) {
    ChangeToBasicState(); // the quest panel also stands beside open screens
    auto npc = NPCManager::Instance().GetNPC(npcID);
    bool isPlayerOutdoor = DataManager::Instance().IsOutdoor();
    // An outdoor NPC can't be acted on from indoors, so only the arrow at the warp is shown. The
    // opposite case, an indoor NPC and a player outdoors, goes on with no action and ends at
    // ShortCutHelper::Npc.
    if (npc && npc->isOutdoor && !isPlayerOutdoor) {
        ShortCutHelper::ShowArrowAtWarp(/*dryRun=*/false);
        return;
    }
    auto known = npc && npc->isOutdoor == isPlayerOutdoor ? ActionCtrl->GetAction(actionButtonID) : nullptr;
    auto action = known ? known->NewInstance() : nullptr; // the controller's own is asked again at the next tap
    // The order matters: an action exists only if the NPC was found, so `npc->object` may be read
    // only after the check for a missing action.
    if (!action || action->UpdateTarget(InputTarget::Of(npc->object)) == ActionState::Unavailable) {
        ChangeToBasicState();
        ShortCutHelper::Npc(npcID);
        return;
    }
    // The list is cut down to the one action that was asked for before OnSelect gets the object.
    ActionCtrl->AvailableActions = {action};
    ActionCtrl->OnSelect(npc->object);
}

void UIManager::ShowQuestInfo(Ref<QuestData> questData) {
    auto& widgets = WidgetManager::Instance();
    Action<Ptr<QuestInfoWidget>> fill = [questData](auto screen) { screen->data = questData; };
    if (widgets.IsActive(QuestInfoWidget::Id)) {
        auto shown = widgets.Get<QuestInfoWidget>()->data;
        // Asking for the quest that's already on display changes nothing. For another quest, the
        // widget is hidden and shown again, so that `fill` gives it the new data.
        if (shown && shown->refId == questData->refId) return;
        widgets.Hide(QuestInfoWidget::Id);
        widgets.Show<QuestInfoWidget>(fill);
    } else if (IsBasicState()) {
        ChangeToGUIView<QuestInfoWidget>(GUIViewOption::NoDim | GUIViewOption::Quest, fill);
    } else {
        // The state is neither basic nor showing a quest, so the request waits. When it runs, it
        // goes through all the checks again and may be put off once more. The captured Ref keeps
        // the quest data alive until then.
        JobHelper::PushUI(/*viaJob=*/false, Action<>([=] { Instance().ShowQuestInfo(questData); }));
    }
}

void UIManager::ShowQuestReward(Ref<QuestData> quest, Action<> onClick) {
    // The rewards are taken from the quest now, before a possible wait in the queue. The quest
    // itself isn't kept.
    ShowQuestReward(std::move(onClick), QuestRewards::Of(*quest));
}

void UIManager::ShowQuestReward(Action<> onClick, QuestRewards rewards) {
    if (!IsBasicState())
        return JobHelper::PushUI(/*viaJob=*/false, Action<>([=] { Instance().ShowQuestReward(onClick, rewards); }));
    // Reached only in a basic state. Otherwise the click handler and the rewards have been copied
    // into a queued call to this same overload.
    ChangeToGUIView<QuestRewardWidget>(GUIViewOption::HUD, [=](auto screen) {
        screen->rewards = rewards;
        screen->closeHandler = onClick;
    });
}

// ---- what has run out of time

static void TellOfExpiry(std::string message, Action<> onOkay) {
    // Only Yes leads to `onOkay`. After any other answer, the request of the callers below isn't
    // sent.
    MessageWidget::Tell("", std::move(message), [onOkay](QuestionResult answer) {
        if (answer == QuestionResult::Yes) onOkay();
    });
}

void UIManager::ShowTimeOrderExpireMessage(int32_t timeOrderRef) {
    TellOfExpiry(StringUtil::GetUIString("TimeOrder_Expired_Message"), [=] {
        // The removal is logged in the callback that goes with the request, not at the moment when
        // the player answers.
        NetworkHelper::SendTimeOrderAdd(
            [=] { Analytics::OnTimeOrderRemoved(Analytics::Source::TimeOrderAdd, timeOrderRef); });
    });
}

void UIManager::ShowWillowOrderExpireMessage(int32_t willowOrderRef) {
    TellOfExpiry(StringUtil::GetUIString("WillowOrder_Expired_Message"),
        [=] { NetworkHelper::SendWillowOrderDrop(willowOrderRef); });
}

void UIManager::ShowFacilityAttractionExpireMessage() {
    TellOfExpiry(StringUtil::GetUIString("FacilityAttraction_Expired_Message"),
        [] { NetworkHelper::SendFacilityAttractionAdd(nullptr); });
}

void UIManager::ShowTermQuestExpireMessage(int32_t termQuestRef) {
    TellOfExpiry(
        StringUtil::GetUIString("TermQuest_Expired_Message"), [=] { NetworkHelper::SendTermQuestClose(termQuestRef); });
}

// ---- full stores

static Action<Ptr<StorageFullWidget>> NameFullStorage(Blueprint::StuffType storageType) {
    using enum Blueprint::StuffType;
    // A type given by the caller is kept. For Undefined, the first storage without room for one
    // more item is named, the silo before the barn. If both are full, the silo wins, because the
    // type is no longer Undefined at the second check. If neither is full, it stays Undefined. All
    // this is settled now, not when the returned callback runs.
    auto me = DataManager::Instance().MyAvatar;
    if (storageType == Undefined && !me->Seed->CanInsertToStorage(1)) storageType = Silo;
    if (storageType == Undefined && !me->Stuff->CanInsertToStorage(1)) storageType = Barn;
    return [storageType](auto screen) { screen->storageType = storageType; };
}

void UIManager::StorageFull(Blueprint::StuffType storageType) {
    ChangeToGUIView<StorageFullWidget>(GUIViewOption::Default, NameFullStorage(storageType));
}

// Shows the notice without going through ChangeToGUIView as StorageFull does. If the notice is
// already up, the call is ignored, and the storage that it names stays even if `storageType` is a
// different one.
void UIManager::StorageFullOnGUI(Blueprint::StuffType storageType) {
    if (WidgetManager::Instance().IsActive(StorageFullWidget::Id)) return;
    WidgetManager::Instance().Show<StorageFullWidget>(NameFullStorage(storageType));
}

// ---- shops

static void ShowShop(Blueprint::MultiShopType tab, Blueprint::TicketShopType tickets, Ref<GOAction<>> hideHandler) {
    auto shop = WidgetManager::Instance().Show<MultiShopWidget>([=](auto screen) { screen->SetTab(tab, tickets); });
    // First ends the subscription after one hide, so the handler can't run again if the same
    // widget is shown and hidden later. The subscription is also tied to the widget's object.
    if (hideHandler)
        OnHideAsObservable(shop).First().Subscribe(shop->object, [hideHandler](auto) { hideHandler->Do(); });
}

static void OpenShop(Blueprint::MultiShopType tab, Blueprint::TicketShopType tickets, Ref<GOAction<>> hideHandler) {
    // The captures are copies, so `open` still works if OpenForAnswer runs it after this function
    // has returned.
    auto open = [=] { ShowShop(tab, tickets, hideHandler); };
    auto& ui = UIManager::Instance();
    ui.HasMovedOn() ? ui.OpenForAnswer(open) : open(); // a refusal may come late
}

static void OpenShopAtHome(
    Blueprint::MultiShopType tab, const std::string& alertElsewhere, Ref<GOAction<>> hideHandler) {
    // Outside the player's own town, only the alert appears. `hideHandler` is then dropped without
    // being run, so a caller can't count on being called back.
    if (DataManager::Instance().IsInMyTown())
        OpenShop(tab, Blueprint::TicketShopType::Undefined, std::move(hideHandler));
    else
        WidgetManager::Instance().Alert(AlertMessageType::Info, alertElsewhere);
}

void UIManager::ShowDiamondShopWidget(Ref<GOAction<>> hideHandler) {
    OpenShopAtHome(Blueprint::MultiShopType::CrystalShop, "Alert_NotEnoughCrystal", std::move(hideHandler));
}

void UIManager::ShowCoinShopWidget(Ref<GOAction<>> hideHandler) {
    OpenShopAtHome(Blueprint::MultiShopType::CoinShop, "Alert_NotEnoughCoin", std::move(hideHandler));
}

void UIManager::ShowHeartShopWidget(Ref<GOAction<>> hideHandler) {
    OpenShopAtHome(Blueprint::MultiShopType::HeartShop, "Alert_NotEnoughHeart", std::move(hideHandler));
}

// Goes straight to OpenShop, as the ticket shop does, so both open in other towns too. The
// crystal, coin and heart shops go through OpenShopAtHome.
void UIManager::ShowRoseShopWidget(Ref<GOAction<>> hideHandler) {
    OpenShop(Blueprint::MultiShopType::RoseShop, Blueprint::TicketShopType::Undefined, std::move(hideHandler));
}

void UIManager::ShowTicketShopWidget(Blueprint::TicketShopType ticketShopType) {
    OpenShop(Blueprint::MultiShopType::TicketShop, ticketShopType, nullptr);
}

// ---- what stands around the HUD

static constexpr char OneToOneNotice[] = "OneToOneNoti Widget";

static std::vector<Ptr<SceneObject>> ActiveHudTips() {
    auto widgets = WidgetManager::Instance().ToEnumerable();
    // Tips are recognized only by the start of their object name, and the comparison is case
    // sensitive. A tip named differently is neither found by IsActiveHudTips nor hidden by
    // HideHudTips.
    std::erase_if(widgets, [](auto& widget) { return !widget->ActiveSelf() || !widget->name.starts_with("Hudtip"); });
    return widgets;
}

bool UIManager::IsActiveHudTips() const { return !ActiveHudTips().empty(); }

void UIManager::HideHudTips() {
    // ActiveHudTips returns a vector of its own, so Hide may change the manager's widgets during
    // the loop.
    for (auto& tip : ActiveHudTips()) WidgetManager::Instance().Hide(tip->Get<WidgetBase>()->ID);
}

bool UIManager::IsActiveModelessPopup() const { return WidgetManager::Instance().IsActive(OneToOneNotice); }

void UIManager::HideAllModelessPopups() { WidgetManager::Instance().Hide(OneToOneNotice); }

// The parameters say what stays: true keeps the quest or chat widget as it is. The emotion widget,
// the event banner and the modeless popup are hidden in any case.
void UIManager::HideSideWidgets(bool questView, bool chatView) {
    auto& widgets = WidgetManager::Instance();
    if (!questView) widgets.Hide(StateSteps::QuestScreen);
    if (!chatView) widgets.Hide(ChatWidget::Id);
    widgets.Hide(EmotionWidget::Id);
    widgets.Hide(StateSteps::EventBannerScreen);
    HideAllModelessPopups();
}
