#pragma once
#include "engine/ui/element.h"
#include "ui/framework/popups/popup_base_tooltip.h"

// Base of the tooltips about something that the player presses. Show the tooltip first, then set its content:
//   WidgetManager::Instance().Show<TooltipMessage>()->UpdateView("Skill_Hint", button, 2);
// It fills its view and expands in the next frame, even if it was already open.
class Tooltip : public PopupBaseTooltip {
public:
    static constexpr float HideTime = 1.8f; // seconds after which some tooltips close

    Ptr<SceneObject> target; // what the tooltip is about; null: nothing, or the tooltip is about to close

    void Show() override { Fill(); }

protected:
    void Fill();
    void FillFor(Ptr<SceneObject> pressed); // makes `pressed` the target and remembers its position on the screen

    // Call these in OnUpdateView or OnUpdateState. Each one hides the tooltip if it returns false.
    bool HasTargetOrHide();       // checks that the target still exists
    bool IsTargetInPlaceOrHide(); // checks that the target exists and hasn't moved, for example with a scrolling list
    bool HasTimeLeftOrHide(float timeOut); // call this once per frame; timeOut 0: no limit

    bool IsTargetPressed() const; // if so, the player may still be reading: don't close the tooltip yet

    // The next two functions place the tooltip according to the size of its frame. If the frame has a child Tail, the
    // tail then points at the target.
    void PlaceBesideTarget(Ptr<Element> frame);        // above the target, otherwise where there is room
    void PlaceAt(Vec3 worldPlace, Ptr<Element> frame); // at worldPlace, or as near as the edges of the screen allow

    // Lines up the parts of `layout` and fits the frame around them. The frame only takes touches if there is a button
    // in it. Otherwise the player can still tap what the tooltip covers.
    static void FitFrame(Ptr<Element> frame, Ptr<SceneObject> layout, Vec2 margins = {40, 45});

private:
    Vec2 TargetScreenPoint() const;
    void PointTailAtTarget(Ptr<Element> frame);

    Vec2 targetPos; // in pixels
    float timer = 0;
};
