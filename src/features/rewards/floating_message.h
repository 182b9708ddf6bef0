#pragma once
#include "engine/object/component.h"
#include "engine/time/time.h"
#include "engine/ui/element.h"

enum class AlertMessageType;

// A short text that rises and then disappears. WidgetManager shows its alerts with it.
class FloatingMessage final : public Component {
public:
    static constexpr char Id[] = "Floating Message";
    static constexpr float Lifetime = 2.5f; // seconds
    static void
    RemoveReadMessages(); // removes those that the player has had time to read: they would cover what opens now
    static bool IsAnyUnread();
    static void FitBackground(Ptr<SpriteView> background, Ptr<TextLabel> message);

    void Play(Vec3 uiPosition, AlertMessageType type,
        const std::string& message); // shows it near `uiPosition`, so that two messages can be told apart

protected:
    void OnDisable() override;

private:
    bool IsRead() const;

    const double shownAt = Time::unscaled;
    Child<TextLabel> messageLabel{"Child/Message"};
    Child<SpriteView> background{"Child/BG"};
};
