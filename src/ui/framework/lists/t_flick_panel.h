#pragma once
#include "engine/tween/tween_curve.h"
#include "engine/ui/grid_layout.h"
#include "engine/ui/scroll_view.h"

// A row of banners, of which one is in view: it snaps to the nearest after a drag, and goes on to the next by itself.
// The banners are the cells of the first grid in its scroll view, named by their index, as are the dots.
class TFlickPanel final : public Component {
public:
    Ptr<ScrollView> scrollView; // none: the one beside it
    Ptr<SceneObject> leftArrow, rightArrow;
    Ptr<GridLayout> pageBarGrid; // a dot for each of several banners, with the children On and Off
    float autoScrollSec = 10;
    TweenType tweenType = TweenType::easeOutCubic;

    int CurrentIndex() const { return currentIndex; } // -1 before it has first come to rest
    void SetUpdate() { updateGrid = true; }           // the banners have changed: it snaps anew
    void ScrollToNextItem(float x, float duration);
    void ResetPosition(); // takes the nearest banner as the current one
    void StopMove();
    void UpdateBar(int index, int maxIndex);

    void Awake() override;
    void OnEnable() override;
    void Update() override;

private:
    Ptr<GridLayout> Banners() const { return scrollView->object->GetInChildren<GridLayout>(); }
    void Halt(); // until ResetPosition
    Routine AutoScroll();

    Ptr<Running> autoScrollTimer; // none while the player drags
    int currentIndex = -1;
    int tweenID = 0;
    bool updateGrid = false;
};
