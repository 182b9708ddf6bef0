/*
 * Shows a short alert and tells whether alerts on screen have been read. Play sets the colours and
 * text, fits the background, places the message and schedules its destruction. The static
 * functions keep no list: they search the UI root's children each time and judge each message by
 * its age since construction.
 */
#include "features/rewards/floating_message.h"
#include "engine/object/component_type.h"
#include "engine/ui/element.h"
#include "engine/ui/ui_root.h"
#include "foundation/math/random.h"
#include "ui/framework/widget_manager.h"
#include <algorithm>

COMPONENT(FloatingMessage, Component)

void FloatingMessage::FitBackground(Ptr<SpriteView> background, Ptr<TextLabel> message) {
    constexpr Vec3 Margins{72, 22, 0};
    // The margins are totals for both sides: a text of 200 by 30 gets a background of 272 by 52.
    background->size = message->TextSize() + Margins;
}

static std::vector<Ptr<FloatingMessage>> AllMessages() {
    auto root = WidgetManager::Instance().GetUIRoot(); // null between scenes, when a lost connection may be reported
    // Without a root the list is empty, so nothing is removed and nothing counts as unread.
    return root ? root->object->GetAllInChildren<FloatingMessage>() : std::vector<Ptr<FloatingMessage>>();
}

bool FloatingMessage::IsRead() const {
    constexpr double timeToRead = 1;
    return Time::unscaled - shownAt >= timeToRead;
}

void FloatingMessage::RemoveReadMessages() {
    for (auto& message : AllMessages())
        if (message->IsRead()) Destroy(message->object);
}

bool FloatingMessage::IsAnyUnread() {
    return std::ranges::any_of(AllMessages(), [](auto& message) { return !message->IsRead(); });
}

void FloatingMessage::Play(Vec3 uiPosition, AlertMessageType type, const std::string& message) {
    constexpr float noise = 10; // UI units
    bool prohibits = type == AlertMessageType::Prohibition;
    if (prohibits)
        messageLabel->color = Color::Of(0xFF1E1E);
    else
        messageLabel->color = Color::Of(type == AlertMessageType::Guidance ? 0xFFEB04 : 0xFFFFFF);
    messageLabel->effectColor = Color::Of(prohibits ? 0xFFFFFF : 0x4D2D00);
    messageLabel->text = message;
    // Must follow the text assignment, because the size is measured from the label.
    FitBackground(background, messageLabel);
    object->position = uiPosition + Vec3{Random::Range(-noise, noise + 1), Random::Range(-noise, noise + 1), 0};
    Destroy(object, Lifetime);
}

void FloatingMessage::OnDisable() {
    Component::OnDisable();
    // A message that is hidden along with its parent must not reappear later.
    Destroy(object);
}
