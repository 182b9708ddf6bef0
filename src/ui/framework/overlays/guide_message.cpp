/*
 * Sets the label's text, then runs a routine that fades its alpha in, waits, and fades it out. The
 * routine and OnDisable both end in Remove.
 */
#include "ui/framework/overlays/guide_message.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween_curve.h"

COMPONENT(GuideMessage, Component)

void GuideMessage::SetMessage(const std::string& message) {
    messageLabel->color = {1, 0.92f, 0.016f, 1};
    messageLabel->text = message;
}

void GuideMessage::Play(const std::string& stringID, float lifetimeInSec) {
    PlayWithString(StringUtil::GetUIString(stringID), lifetimeInSec);
}

void GuideMessage::PlayWithString(const std::string& message, float lifetimeInSec) {
    SetMessage(message);
    StartRoutine(PlayCurves(lifetimeInSec));
}

// Each fade takes a second.
Routine GuideMessage::PlayCurves(float lifetime) {
    // Unscaled time keeps the fade going while the game's time is slowed or stopped.
    for (float t = 0; t < 1; t += Time::unscaledDelta) {
        messageLabel->color.a = TweenCurve(TweenType::easeOutExpo, 0, 1, t);
        YIELD();
    }
    // The loop's last step has t below 1, so the full alpha is set here.
    messageLabel->color.a = 1;
    YIELD(WaitForRealSeconds(lifetime));
    for (float t = 0; t < 1; t += Time::unscaledDelta) {
        messageLabel->color.a = 1 - TweenCurve(TweenType::easeInExpo, 0, 1, t);
        YIELD();
    }
    Remove();
}

void GuideMessage::OnDisable() {
    Component::OnDisable();
    Remove();
}

void GuideMessage::Remove() {
    // Only the first call destroys the object. Destroying it can trigger OnDisable, which calls
    // Remove again.
    if (!std::exchange(destroying, true)) Destroy(object);
}
