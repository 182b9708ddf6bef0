/*
 * Fills a panel with emotions and turns taps into UI states. A tap goes from the slot to the panel
 * around it, which acts only while it is fully expanded and the UI manager lets the player act.
 * Opening the panel puts away the social menu and the chat, and the chat button is passed on to
 * the main HUD as a message.
 */
#include "features/avatar/emotion_widget.h"
#include "characters/players/player_emotions.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "protocol/avatar.h"
#include "protocol/lookup.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/penalties.h"
#include "state/data_manager.h"
#include "ui/framework/screen_messages.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/people_states.h"
#include "ui/states/views/view_states.h"

COMPONENT(EmotionWidget, PopupBaseSlideH, (), (OnClickChatBtn, OnClickScreenShot))
COMPONENT(EmotionSlot, Component, (), (OnClickSlot))

void EmotionWidget::OnUpdateView() {
    chat->SetActive(!DataManager::Instance().MyAvatar->IsParentControlValue(Orvo::ParentControlMode::ProtectChat));
    std::vector<Ref<Blueprint::Emotion>> unlockedEmotions;
    // Lists only the rows flagged Default, in table order.
    for (auto [id, emotion] : Table<Blueprint::Emotion>())
        if (emotion->Default) unlockedEmotions.push_back(emotion);
    emotionGrid->Fill(
        unlockedEmotions, [](Ptr<SceneObject> cell, auto& emotion) { cell->Get<EmotionSlot>()->UpdateData(emotion); });
    emotionGrid->ScrollToStart();
}

void EmotionWidget::OnBeginExpand() {
    TellScreen("Main HUD Widget", "HideSocialMenu");
    WidgetManager::Instance().Hide("Chat Widget");
    penalty->SetActive(Penalties::IsPenaltyBlock(Blueprint::PenaltyLimitActionType::ChatSend));
}

void EmotionWidget::OnClickEmotion(Ref<Blueprint::Emotion> emotion) {
    auto& ui = UIManager::Instance();
    if (!IsExpanded() || !ui.IsPlayerActionable()) return;
    ui.DeselectObject();
    // The argument is evaluated first, so SendAimedEmotion has run before the state changes, and
    // UIStateEmotion receives its result.
    ui.ChangeState(New<UIStateEmotion>(EngineUtil::SendAimedEmotion(emotion)));
}

void EmotionWidget::OnClickChatBtn() { TellScreen("Main HUD Widget", "OnClickChatting"); }

void EmotionWidget::OnClickScreenShot() {
    auto& ui = UIManager::Instance();
    // Photo mode can be entered from the Normal state only; in other states the tap does nothing.
    if (ui.GetCurrentState() != UIState::Normal) return;
    ui.DeselectObject();
    ui.ChangeState(New<UIStateScreenShot>(/*isNameCardMode=*/false));
}

void EmotionSlot::UpdateData(Ref<Blueprint::Emotion> emotion) {
    Emotion = emotion;
    // The name holds the Index, while the icon below is found by ID, so the two numbers must not
    // be swapped.
    object->name = std::to_string(emotion->Index); // identifies the emotion when the slot is dragged
    icon->texture = ResourceHelper::GetEmotionSprite(std::to_string(emotion->ID));
    label->text = L10N(emotion)->ExtName;
}

void EmotionSlot::OnClickSlot() {
    // Outside an EmotionWidget, the script receives the slot object itself and can tell the
    // emotion from its name.
    if (auto panel = object->GetInParents<EmotionWidget>())
        panel->OnClickEmotion(Emotion);
    else
        object->GetInParents<WidgetBase>()->CallScript("OnClickEmotion", {object});
}
