#pragma once
#include "engine/object/component.h"
#include "engine/time/time.h"
#include "engine/ui/element.h"

enum class AlertMessageType;

// A short message that rises and then disappears. WidgetManager uses it to show alerts.
class FloatingMessage final : public Component {
public:
    static constexpr char Id[] = "Floating Message";
    static constexpr float Lifetime = 2.5f; // seconds
    // Removes the messages that the player has had time to read, because they would cover what is about to open.
    static void RemoveReadMessages();
    static bool IsAnyUnread();
    static void FitBackground(Ptr<SpriteView> background, Ptr<TextLabel> message);

    // Shows the message at a slightly random position near `uiPosition`, so that two messages can be told apart.
    void Play(Vec3 uiPosition, AlertMessageType type, const std::string& message);

protected:
    void OnDisable() override;

private:
    bool IsRead() const;

    const double shownAt = Time::unscaled;
    Child<TextLabel> messageLabel{"Child/Message"};
    Child<SpriteView> background{"Child/BG"};
};
