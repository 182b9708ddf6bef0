#pragma once
#include "engine/ui/element.h"
#include "state/avatar/refill.h"

// Counters for most of what the player uses up on visits, such as water and letters. Each shows a tip when tapped.
class SocialCounters final : public Component {
public:
    void Show();
    void OnClickCounter(Ptr<SceneObject> counter); // shows the counter's tip; a second tap hides it
    void HideTip() { tip->SetActive(false); }

private:
    struct Kind;
    static const Kind kinds[];
    void SetHudtip(const Kind& kind);
    Routine CountDownToRefill(RefillKind kind, std::string fullText);

    Ptr<SceneObject> explained; // the counter to which the tip belongs

    Child<Element> tip{"Tip"};
    Child<SpriteView> tipIcon{"Tip/Icon"}, refillButton{"Tip/Refill"};
    Child<TextLabel> title{"Tip/Title"}, description{"Tip/Desc1"}, interval{"Tip/Desc2"}, timeLeft{"Tip/Refill/Label"};
};
