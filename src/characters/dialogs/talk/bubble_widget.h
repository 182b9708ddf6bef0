#pragma once
#include "engine/ui/element.h"
#include "ui/framework/layout/thing_bubble.h"
#include "ui/framework/widget_base.h"

// What somebody says, in a bubble that follows them. A touch on it is one on them; the player's own words let it through.
// When they leave the screen it stays at the edge, and its tail points after them. It can't be seen during a talk, nor where
// a screen is open that HidesSpeech. WidgetManager::SayBubble shows it.
class BubbleWidget final : public WidgetBase {
public:
    static constexpr char Id[] = "Bubble Widget";
    std::string text;                // a backslash and an n break the line
    bool isTyped = false;            // by a player: it is shown letter for letter, marks and all
    Ptr<SceneObject> attachTo;       // none: it stands at `offset`, on the screen
    Pivot pivot = Pivot::BottomLeft; // the side of its tail
    Vec3 offset;
    float timeOut = 0;     // seconds; 0: it stays
    bool isRemark = false; // of no weight: it can't be seen either while its speaker can't
    Color tintColor;

    Vec2 minPadding{14, 12}, minScale, labelOffset; // of the template, as the next two
    bool hideTail = false;
    bool enableHideFX = false; // it shrinks before it goes

    void AfterUpdate() override;

protected:
    void OnUpdateView() override;
    bool OnHide() override;

private:
    void UpdateLayout();
    void PlaceTail(Vec2 headSize);
    Vec3 SpeakersNeck() const;
    float HeightOfTail(float atHead) const;
    void Reposition();
    bool IsSpeakerSeen() const;
    bool IsBehindScreen() const;
    Vec2 PlaceAtEdge(Vec2 wanted, gfx::Rect allowed);

    Pivot initialPivot = Pivot::BottomLeft;
    double startTime = 0, unseenUntil = 0;
    bool isShown = false, hadSpeaker = false;

    Child<SceneObject> content{"Child"};
    Child<SpriteView> headSprite{"Child/Head"}, tailSprite{"Child/Tail"};
    Child<ThingBubble> words{"Child/Head"};
    Child<TextLabel> label{"Child/Text"};
};

// On the menus and catalogues that leave the town in view: no bubble shows where such a screen is open.
class HidesSpeech final : public Component {};
