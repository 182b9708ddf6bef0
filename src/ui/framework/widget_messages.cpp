// WidgetManager's alerts, messages and speech bubbles, and the popups that it opens for other parts of the game.
#include "characters/attachments/character_widget_holder.h"
#include "characters/dialogs/talk/bubble_widget.h"
#include "core/audio/sound_manager.h"
#include "core/config/system_result.h"
#include "core/locale/string_util.h"
#include "engine/time/time.h"
#include "features/fields/crop_seed_confirm_widget.h"
#include "features/profile/profile_screen.h"
#include "features/rewards/floating_message.h"
#include "features/shops/currency/crystal_payment_widget.h"
#include "protocol/factory.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_helper.h"
#include "state/data_manager.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/popups/system_message_widget.h"
#include "ui/framework/widget_manager.h"

// Alerts pass the repeat check, are turned from a string ID into text and end here, in a floating
// message that nothing keeps a reference to. System messages and speech bubbles are likewise
// spawned unregistered, so they are filled in first, marked to destroy themselves and opened last.
// The payment, seed and profile popups go through Show instead, whose initializer sets their data
// before they appear. Between calls, only the last alert's ID and time, the last system message
// and each speaker's current bubble are remembered.
static void ShowFloatingMessage(Vec3 at, AlertMessageType type, const std::string& message) {
    auto floating = WidgetManager::Instance().Spawn(FloatingMessage::Id);
    if (floating) floating->Get<FloatingMessage>()->Play(at, type, message);
}

// Returns false if the same alert appeared less than a second ago, because the player may be tapping a button quickly.
bool WidgetManager::RememberAlertIfNew(const std::string& stringID) {
    // A dropped alert doesn't restart the second: after one at 10.0, a repeat at 10.6 is ignored,
    // but one at 11.1 is shown. Only the latest ID is kept, so A, B, A in quick succession shows
    // all three.
    if (stringID == lastWarningMessage && Time::unscaled - lastWarningTime < 1) return false;
    lastWarningMessage = stringID;
    lastWarningTime = Time::unscaled;
    return true;
}

void WidgetManager::Alert(AlertMessageType type, const std::string& stringID) {
    if (RememberAlertIfNew(stringID)) AlertWithString(type, StringUtil::GetUIString(stringID));
}

void WidgetManager::Alert(Vec3 screenPosition, AlertMessageType type, const std::string& stringID) {
    if (RememberAlertIfNew(stringID)) ShowFloatingMessage(screenPosition, type, StringUtil::GetUIString(stringID));
}

void WidgetManager::AlertAt(Vec3 worldPosition, AlertMessageType type, const std::string& stringID) {
    Vec2 at = GUIUtil::TownWorldToUIScreenPoint(worldPosition);
    // The repeat check is left to Alert. Checking here too would record the ID first, and Alert
    // would then take its own message for a repeat.
    Alert({at.x, at.y, 0}, type, stringID);
}

// Takes finished text and skips the repeat check, so direct callers can show the same message many
// times in a row.
void WidgetManager::AlertWithString(Vec3 screenPosition, AlertMessageType type, const std::string& message) {
    ShowFloatingMessage(screenPosition, type, message);
    if (type == AlertMessageType::Prohibition) SoundManager::Instance().PlayUI(0, "3D-Alert-Prohibition", 0.8f, false);
}

Ptr<SceneObject> WidgetManager::SysMessagePopup(Ref<SystemResult> systemResult, MessageType type,
    const std::string& message, Action<> onOkay, Action<> onCancel, Delays delays) {
    // When the open message absorbs this one, its own callbacks stay in force, and the type,
    // callbacks and delays of this call are not used.
    if (lastSysMessage && lastSysMessage->CanAcceptMessage(message)) {
        lastSysMessage->SetRedundantMessage();
        return lastSysMessage->object;
    }
    auto object = Spawn(SystemMessageWidget::Id);
    if (!object) return nullptr;
    // From now on, new texts are compared with this popup only, even if an older message is still
    // open.
    auto popup = lastSysMessage = object->Get<SystemMessageWidget>();
    popup->autoDestruct = true;
    popup->systemResult = systemResult;
    auto buttons = onCancel ? SystemMessageWidget::ButtonType::YesNo : SystemMessageWidget::ButtonType::Okay;
    popup->text = message; // the next message is compared with this text even before the popup opens
    popup->buttonType = buttons;
    popup->autoCloseInSec = delays.autoClose;
    // Both lambdas copy what they use, because they can run long after this call has returned.
    // Without onCancel, every result leads to onOkay; with it, only Yes does, and any other result
    // leads to onCancel.
    popup->SetCallback(
        [=](Ptr<SystemMessageWidget> view) {
            view->SetMessageViewOnUpdateView(type, message);
            view->SetButtonTypeOnUpdateView(buttons, delays.activateButton);
        },
        [=](QuestionResult result) { Call(!onCancel || result == QuestionResult::Yes ? onOkay : onCancel); });
    popup->Expand();
    return object;
}

// ---- popups of other parts of the game
// Without a price, the popup sells the goods at their usual price. With one, the code that opened it makes the sale.
static Ptr<SceneObject> ShowPayment(
    List<Ref<Orvo::MaterialItem>> items, std::optional<int> price, Action<> onOkay, Action<> onCancel, int depth) {
    auto popup = WidgetManager::Instance().Show<CrystalPaymentWidget>([=](auto payment) {
        // A depth of 30 puts the popup at 80, above the panel that opened it; 0 leaves its depth
        // unchanged.
        if (depth > 0) GUIUtil::SetPanelDepth(payment->object, depth + 50);
        // Whether a price was given decides, not its value, so a price of 0 still leaves the sale
        // to the caller. Both flags are written on each call, because Show may reuse a popup that
        // was last set up the other way.
        payment->skipBuyMaterial = payment->showFLEAMarket = price.has_value();
        payment->overrideCrystalCost = price.value_or(0);
        payment->okHandler = onOkay;
        payment->cancelHandler = onCancel;
        payment->SetNeedGoods(items);
    });
    return popup ? popup->object : nullptr;
}

Ptr<SceneObject> WidgetManager::CrystalPayment(
    List<Ref<Orvo::MaterialItem>> items, Action<> onOkay, Action<> onCancel, int depth) {
    return ShowPayment(items, {}, std::move(onOkay), std::move(onCancel), depth);
}

Ptr<SceneObject> WidgetManager::CrystalPayment(
    Ref<Orvo::MaterialItem> item, Action<> onOkay, Action<> onCancel, int depth) {
    List<Ref<Orvo::MaterialItem>> items;
    // A null item becomes an empty list, not a list that contains null.
    if (item) items = {item};
    return CrystalPayment(items, std::move(onOkay), std::move(onCancel), depth);
}

Ptr<SceneObject> WidgetManager::CrystalPaymentForCrop(
    Ref<Orvo::MaterialItem> item, int crystalCosts, Action<> onOkay, Action<> onCancel, int depth) {
    return ShowPayment({item}, crystalCosts, std::move(onOkay), std::move(onCancel), depth);
}

Ptr<SceneObject> WidgetManager::CropSeedConfirm(
    List<Ref<Orvo::MaterialItem>> items, Action<> onOkay, Action<> onCancel, int depth) {
    std::vector<int32_t> seeds;
    for (auto& item : items) {
        if (!item) continue;
        // Counts no more than the player owns: if 5 are needed and 3 are in stock, 3 are checked.
        // With none in stock there is nothing to use up, and the item is skipped.
        const int taken = std::min<int>(item->Count, DataManager::Instance().MyAvatar->GetStuffCount(item->ItemRef));
        if (taken && DataHelper::IsEmptyCropAfterSupply(item->ItemRef, taken, 0)) seeds.push_back(item->ItemRef);
    }
    // A popup that can't be created also gives null, so the return value alone doesn't tell the
    // caller that onOkay has run.
    if (seeds.empty()) {
        ::Call(onOkay);
        return nullptr;
    }
    auto popup = Show<CropSeedConfirmWidget>([=](auto question) {
        if (depth > 0) GUIUtil::SetPanelDepth(question->object, depth);
        question->resultCallback = [=](QuestionResult answer) {
            ::Call(answer == QuestionResult::Yes ? onOkay : onCancel);
        };
        question->items = seeds;
    });
    return popup ? popup->object : nullptr;
}

Ptr<BubbleWidget> WidgetManager::SayBubble(Ptr<SceneObject> speaker, const std::string& message, Pivot pivot,
    Vec3 offset, float timeOut, Color tintColor, Action<> onShow, Action<> onHide) {
    auto holder = speaker ? speaker->Get<CharacterWidgetHolder>() : nullptr;
    // The old bubble is hidden before the new one is spawned, so it goes away even if spawning
    // fails. A speaker without a holder has no record of a previous bubble, and nothing is
    // replaced.
    if (holder && holder->currentSpeak) holder->currentSpeak->Hide();
    auto object = Spawn(BubbleWidget::Id);
    if (!object) return nullptr;
    auto bubble = object->Get<BubbleWidget>();
    bubble->autoDestruct = true;
    bubble->pivot = pivot;
    bubble->offset = offset;
    bubble->attachTo = speaker;
    bubble->text = message;
    bubble->timeOut = timeOut;
    bubble->tintColor = tintColor;
    // Subscribed before Show, so that onShow can't miss the moment when the bubble appears.
    bubble->On(WidgetMoment::OnShow).Subscribe(bubble, [=](auto) { ::Call(onShow); });
    bubble->On(WidgetMoment::OnHide).Subscribe(bubble, [=](auto) { ::Call(onHide); });
    if (holder) holder->currentSpeak = bubble;
    bubble->Show();
    return bubble;
}

void WidgetManager::ShowAvatarInfo(int64_t avatarID, bool isConnectFromFriend, bool isExistBackWidget) {
    // This form of Show also uses the ID as the template name, so ScreenIdFor has to return one
    // that can be loaded.
    Show<ProfileScreen>(ProfileScreen::ScreenIdFor(avatarID), [=](auto profile) {
        profile->avatarID = avatarID;
        profile->isConnectFromFriend = isConnectFromFriend;
        profile->isExistBackWidget = isExistBackWidget;
    });
}
