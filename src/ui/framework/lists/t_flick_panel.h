#pragma once
#include "engine/tween/tween_curve.h"
#include "engine/ui/grid_layout.h"
#include "engine/ui/scroll_view.h"

// A row of banners, one of which is visible. It snaps to the nearest banner after a drag, and automatically advances to
// the next one. The banners are the cells of the first grid in the scroll view. Both banners and dots are named after
// their index.
class TFlickPanel final : public Component {
public:
    Ptr<ScrollView> scrollView; // null: the one on this object
    Ptr<SceneObject> leftArrow, rightArrow;
    Ptr<GridLayout> pageBarGrid; // a dot for each banner, with the children On and Off; no dot for a single banner
    float autoScrollSec = 10;
    TweenType tweenType = TweenType::easeOutCubic;

    int CurrentIndex() const { return currentIndex; } // -1: the panel hasn't snapped to a banner yet
    void SetUpdate() { updateGrid = true; }           // call this after changing banners: snaps again in the next frame
    void ScrollToNextItem(float x, float duration);
    void ResetPosition(); // makes the nearest banner the current one
    void StopMove();
    void UpdateBar(int index, int maxIndex);

    void Awake() override;
    void OnEnable() override;
    void Update() override;

private:
    Ptr<GridLayout> BannerGrid() const { return scrollView->object->GetInChildren<GridLayout>(); }
    void Halt(); // stops all automatic movement until ResetPosition
    Routine AutoScroll();

    Ptr<Running> autoScrollTimer; // null while the player is dragging
    int currentIndex = -1;
    int tweenID = 0;
    bool updateGrid = false;
};
