#pragma once
#include "engine/ui/element.h"
#include "ui/framework/layout/thing_bubble.h"
#include "ui/framework/widget_base.h"

// A speech bubble that follows its speaker. Touching it is like touching the speaker, but the player's own bubbles let
// touches through. When the speaker leaves the screen, the bubble stays at the edge, and its tail points to them. During a
// cutscene, it is hidden instead. It is also hidden during a conversation, and where it would overlap a screen with
// HidesSpeech. Show it with WidgetManager::SayBubble.
class BubbleWidget final : public WidgetBase {
public:
    static constexpr char Id[] = "Bubble Widget";
    std::string text;                // a backslash followed by an n is a line break
    bool isWrittenByPlayer = false;  // shown literally, including any markup
    Ptr<SceneObject> attachTo;       // null: the bubble is at `offset` on the screen
    Pivot pivot = Pivot::BottomLeft; // the side that its tail is on
    Vec3 offset;
    float timeOut = 0;     // seconds; 0: no limit
    bool isRemark = false; // unimportant: also hidden while its speaker can't be seen
    Color tintColor;

    Vec2 minPadding{14, 12}, minScale, labelOffset; // set by the template, like hideTail and enableHideFX
    bool hideTail = false;
    bool enableHideFX = false; // true: the bubble shrinks before it disappears

    void AfterUpdate() override;

protected:
    void OnUpdateView() override;
    bool OnHide() override;

private:
    void UpdateLayout();
    void PlaceTail(Vec2 headSize);
    Vec3 SpeakerNeckPosition() const;
    float TailTipHeight(float atHead) const;
    void Reposition();
    bool IsSpeakerVisible() const;
    bool OverlapsWidget() const;
    Vec2 PlaceAtEdge(Vec2 wanted, gfx::Rect allowed);

    Pivot initialPivot = Pivot::BottomLeft;
    double startTime = 0, unseenUntil = 0;
    bool isShown = false, hadSpeaker = false;

    Child<SceneObject> content{"Child"};
    Child<SpriteView> headSprite{"Child/Head"}, tailSprite{"Child/Tail"};
    Child<ThingBubble> words{"Child/Head"};
    Child<TextLabel> label{"Child/Text"};
};

// Marks a menu or catalogue that doesn't cover the whole town. Speech bubbles that would overlap it are hidden.
class HidesSpeech final : public Component {};
