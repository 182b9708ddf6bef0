/*
 * Turns the outcomes of requests into messages for the player. WarningMessage looks up the result
 * name in a table: a listed name gives its own alert, while an unlisted one is reported, logged
 * and answered with a general alert. Warnings, errors and information first try to leave the
 * current screen mode; a dialogue message does not.
 */
#include "requests/warning_jobs.h"
#include "characters/dialogs/dialog_manager.h"
#include "foundation/log/log_channels.h"
#include "platform/eventlog/event_log_manager.h"
#include "protocol/record.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include <map>

// Maps a result name, exactly as spelled, to the key of its alert. Several results can share an
// alert: BadTownId and BadTownPermit both give HudDailyGift_Limit. A map keeps one entry per key,
// so a second line for the same result would be dropped silently.
static const std::map<std::string_view, const char*> alertOfResult = {
    {"UnderflowMoney", "Alert_NotEnoughCoin"},
    {"UnderflowCoin", "Alert_NotEnoughCoin"},
    {"UnderflowCoinCrystal", "Alert_NotEnoughCoin"},
    {"UnderflowCrystal", "Alert_NotEnoughCrystal"},
    {"UnderflowHeart", "Alert_NotEnoughHeart"},
    {"UnderflowTicket", "Alert_NotEnoughTicket"},
    {"UnderflowMaterial", "Alert_NotEnoughGoods"},
    {"OverflowBarnStorage", "Alert_StorageFull"},
    {"OverflowStorage", "Alert_StorageFull"},
    {"AlreadySoldOut", "Alert_AlreadySoldOut"},
    {"AlreadyWatering", "Alert_AlreadySoldOut"},
    {"AlreadyFeed", "Alert_AlreadySoldOut"},
    {"AlreadyHand", "Alert_AlreadySoldOut"},
    {"AlreadyHelped", "Alert_AlreadySoldOut"},
    {"BadPlayValue", "Alert_AlreadySoldOut"},
    {"BadTreeState", "Alert_AlreadySoldOut"},
    {"NotProposeState", "Alert_AlreadySoldOut"},
    {"UnderflowFishFeed", "Alert_FishFeedCountMax"},
    {"BadCellState", "Shipping_Alert_Loaded"},
    {"NotConnectedAvatar", "Alert_NotConnectedAvatar"},
    {"AlreadyChat", "Alert_AlreadyChat"},
    {"BadMinute", "Alert_DwellerBadMinute"},
    {"NotGrowing", "Alert_CropAlreadyGrown"},
    {"CropNotExist", "Alert_CropNotExist"},
    {"BadFieldSlotRef", "Alert_AlreadySoldOut"},
    {"BadWildObjectSlotRef", "Alert_AlreadySoldOut"},
    {"BadFieldSlotRefList", "Alert_AlreadySoldOut"},
    {"NotReadyToCollect", "Alert_AlreadySoldOut"},
    {"UnderflowBlockBoardHandCount", "Alert_AlreadySoldOut"},
    {"OverflowTownLetter", "Alert_OverflowLetter"},
    {"OverflowTownPackage", "Alert_OverflowPackage"},
    {"BadChatGroupState", "Alert_BadChatGroupState"},
    {"BadHanderTarget", "Specialty_Cannot_Hand"},
    {"AlreadyWater", "Alert_AlreadyWater"},
    {"SourceAlreadyOnChat", "Alert_OneToOne_Wait"},
    {"SourceAlreadyProposeOrProposed", "Alert_OneToOne_Wait"},
    {"TargetAlreadyOnChat", "Alert_OneToOne_State"},
    {"TargetAlreadyProposeOrProposed", "Alert_OneToOne_State"},
    {"TargetNotConnected", "Alert_NotConnectedAvatar"},
    {"AlreadyRoundClosed", "Alert_Fashion_AlreadyRoundClosed"},
    {"OverflowTownWateringCount", "Alert_WateringTownCountMax"},
    {"AlreadyExpired", "Alert_AlreadyExpired"},
    {"BadEventPeriod", "Alert_AlreadyExpired"},
    {"BadPeriod", "Alert_AlreadyExpired"},
    {"UnderflowToken", "TreeWater_Error_Zero"},
    {"AlreadyTreeWatering", "TreeWater_Error_Friend"},
    {"AlreadyWateringMax", "TreeWater_Error_Count"},
    {"BadAvatarId", "Alert_TryAgain"},
    {"OverflowTownFriendGift", "HudDailyGift_Warning_Full"},
    {"AlreadyExist", "HudDailyGift_Warning_Timelimit"},
    {"BadTownId", "HudDailyGift_Limit"},
    {"BadTownPermit", "HudDailyGift_Limit"},
    {"BadFriendGiftNo", "HudDailyGift_Limit"},
    {"BadFriendGiftState", "HudDailyGift_Limit"},
    {"BadReleation", "HudDailyGift_Limit"},
    {"BadPenaltyPoint", "BlockedByPenalty"},
    {"UnderFriendMaintenance", "Alert_UnderFriendMaintenance"},
};

// Leaves the screen or mode that sent the request, because it may still be waiting for the response. Does nothing if
// the player has already moved on to something else.
static void LeaveScreenModes() {
    auto& ui = UIManager::Instance();
    if (ui.HasLeftRequestState()) return;
    UIState state = ui.GetCurrentState();
    // Other states stay as they are. The selection mode has its own test because it is not a
    // UIState value.
    if (state == UIState::GUIView || state == UIState::FullScreenView || ui.IsMultiTargetSelectionMode())
        ui.ChangeToBasicState();
}

// The parameters are taken by value, because a coroutine can outlive the arguments of its caller.
Routine Jobs::WarningMessage(std::string message, Ref<Record> debugHint) {
    LeaveScreenModes();
    auto alert = alertOfResult.find(message);
    if (alert != alertOfResult.end()) {
        // A listed result is an expected refusal, so it is not logged: UnderflowCrystal just shows
        // Alert_NotEnoughCrystal.
        WidgetManager::Instance().Alert(AlertMessageType::Info, alert->second);
        co_return;
    }
    std::string hint = debugHint ? std::string(debugHint->type().name) + " " + Text(*debugHint) : "";
    // Only unlisted results get here. The raw name and the response go to the event log and the
    // error log, while the player sees only the general alert.
    EventLogManager::Instance().OnPacketWarning(message, hint);
    DCon::LogError("{0} {1} (@WarningMessage)", message, hint);
    WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Alert_TryAgain");
}

// Does not use the table. The popup receives `closeHandler`, and the routine ends right after that
// call without a wait of its own.
Routine Jobs::ErrorMessage(std::string message, Action<> closeHandler) {
    DCon::LogWarning("{0} (@OnError)", message);
    LeaveScreenModes();
    WidgetManager::Instance().SysMessagePopup(MessageType::Error, message, closeHandler);
    co_return;
}

// Differs from ErrorMessage in the message type and in writing no log entry.
Routine Jobs::InfoMessage(std::string message, Action<> closeHandler) {
    LeaveScreenModes();
    WidgetManager::Instance().SysMessagePopup(MessageType::Info, message, closeHandler);
    co_return;
}

Routine Jobs::SpeakMessage(std::string messageID) {
    DialogManager::Instance().SpeakMessage(messageID);
    // Without a co_return or another coroutine keyword in its body, the function would not be a
    // coroutine and would have to return a Routine itself.
    co_return;
}
