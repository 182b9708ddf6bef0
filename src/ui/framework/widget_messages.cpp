// What WidgetManager tells the player in passing: alerts, messages and bubbles.
#include "core/audio/sound_manager.h"
#include "engine/time/time.h"
#include "features/main_hud/floating_message.h"
#include "foundation/string_util.h"
#include "state/system_result.h"
#include "ui/framework/widget_manager.h"
#include "ui/framework/widgets/system_message_widget.h"

static void Float(Vec3 at, AlertMessageType type, const std::string& message) {
    auto floating = WidgetManager::Instance().Spawn(FloatingMessage::Id);
    if (floating) floating->Get<FloatingMessage>()->Play(at, type, message);
}

// Whoever presses a button again and again reads the same alert once a second.
bool WidgetManager::IsRepeated(const std::string& stringID) {
    if (stringID == lastWarningMessage && Time::unscaled - lastWarningTime < 1) return true;
    lastWarningMessage = stringID;
    lastWarningTime = Time::unscaled;
    return false;
}

void WidgetManager::Alert(AlertMessageType type, const std::string& stringID) {
    if (!IsRepeated(stringID)) AlertWithString(type, StringUtil::GetUIString(stringID));
}

void WidgetManager::Alert(Vec3 screenPosition, AlertMessageType type, const std::string& stringID) {
    if (!IsRepeated(stringID)) Float(screenPosition, type, StringUtil::GetUIString(stringID));
}

void WidgetManager::AlertAt(Vec3 worldPosition, AlertMessageType type, const std::string& stringID) {
    Alert(worldPosition, type, stringID); // TODO where the camera sees it
}

void WidgetManager::AlertWithString(Vec3 screenPosition, AlertMessageType type, const std::string& message) {
    Float(screenPosition, type, message);
    if (type == AlertMessageType::Prohibition) SoundManager::Instance().PlayUI(0, "3D-Alert-Prohibition", 0.8f, false);
}

Ptr<SceneObject> WidgetManager::SysMessagePopup(Ref<SystemResult> systemResult, MessageType, const std::string& message,
    Action<> onOkay, Action<> onCancel, Delays delays) {
    if (lastSysMessage && lastSysMessage->CanAcceptMessage(message)) {
        lastSysMessage->SetRedundantMessage();
        return lastSysMessage->object;
    }
    auto object = Spawn(SystemMessageWidget::Id);
    if (!object) return nullptr;
    auto popup = lastSysMessage = object->Get<SystemMessageWidget>();
    popup->autoDestruct = true;
    popup->systemResult = systemResult;
    popup->text = message;
    popup->buttonType = onCancel ? SystemMessageWidget::ButtonType::YesNo : SystemMessageWidget::ButtonType::Okay;
    popup->activateButtonInSec = delays.activateButton;
    popup->autoCloseInSec = delays.autoClose;
    popup->resultCallback = [=](QuestionResult result) {
        Call(!onCancel || result == QuestionResult::Yes ? onOkay : onCancel);
    };
    popup->Expand();
    return object;
}
