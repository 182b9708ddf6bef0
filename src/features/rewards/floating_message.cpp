#include "features/rewards/floating_message.h"
#include "engine/object/component_type.h"
#include "engine/ui/element.h"
#include "engine/ui/ui_root.h"
#include "foundation/math/random.h"
#include "ui/framework/widget_manager.h"

COMPONENT(FloatingMessage, Component)

void FloatingMessage::FitBackground(Ptr<SpriteView> background, Ptr<TextLabel> message) {
    constexpr Vec3 Margins{72, 22, 0};
    background->size = message->PrintedSize() + Margins;
}

void FloatingMessage::RemoveRead() {
    constexpr double timeToRead = 1;
    auto root = WidgetManager::Instance().GetUIRoot(); // none between two scenes, when a lost connection is told
    if (!root) return;
    for (auto& message : root->object->GetAllInChildren<FloatingMessage>())
        if (Time::unscaled - message->shownAt >= timeToRead) Destroy(message->object);
}

void FloatingMessage::Play(Vec3 uiPosition, AlertMessageType type, const std::string& message) {
    constexpr float noise = 10; // units
    bool prohibits = type == AlertMessageType::Prohibition;
    if (prohibits)
        messageLabel->color = Color::Of(0xFF1E1E);
    else
        messageLabel->color = Color::Of(type == AlertMessageType::Guidance ? 0xFFEB04 : 0xFFFFFF);
    messageLabel->effectColor = Color::Of(prohibits ? 0xFFFFFF : 0x4D2D00);
    messageLabel->text = message;
    FitBackground(background, messageLabel);
    object->position = uiPosition + Vec3{Random::Range(-noise, noise + 1), Random::Range(-noise, noise + 1), 0};
    Destroy(object, Lifetime);
}

void FloatingMessage::OnDisable() {
    Component::OnDisable();
    Destroy(object);
}
