#pragma once
#include "engine/ui/element.h"
#include "ui/framework/popups/popup_base_tooltip.h"

// Base of the tooltips that tell about what the player presses. Each is shown, then given its content:
//   WidgetManager::Instance().Show<TooltipMessage>()->UpdateView("Skill_Hint", button, 2);
// It fills its view at the next frame and grows anew, also when it was up before. Whatever its target, it stays on screen.
class Tooltip : public PopupBaseTooltip {
public:
    static constexpr float HideTime = 1.8f; // seconds for which those with a timer stay

    Ptr<SceneObject> target; // what it tells about; none once it has let go of it

    void Show() override { Fill(); }

protected:
    void Fill();
    void FillFor(Ptr<SceneObject> pressed); // and remembers where on the screen that stands

    // For OnUpdateView and OnUpdateState: each hides the tooltip when it gives false.
    bool KeepsTarget();            // it still exists
    bool FollowsTarget();          // and has not moved, as with a list that scrolls
    bool KeepsTime(float timeOut); // counts the frame; 0: for ever

    // These place the tooltip by its frame, whose child Tail, if any, then points at the target.
    void PlaceBeside(Ptr<Element> frame);              // above the target, or else where there is room
    void PlaceAt(Vec3 worldPlace, Ptr<Element> frame); // there, or as near as the edges of the screen allow

    // Lays out a column of rows, and puts the frame around it. That takes no touches unless there is something to press
    // in it: what the tooltip covers can be tapped on.
    static void FitFrame(Ptr<Element> frame, Ptr<SceneObject> layout, Vec2 margins = {40, 45});

private:
    Vec2 TargetOnScreen() const;
    void PointTail(Ptr<Element> frame);

    Vec2 targetPos; // in pixels
    float timer = 0;
};
