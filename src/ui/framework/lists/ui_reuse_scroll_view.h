#pragma once
#include "engine/ui/scroll_view.h"

// The scroll view of a UIReuseGrid. The grid sets the content's bounds, so nothing has to be measured.
class UIReuseScrollView : public ScrollView {
public:
    enum ESPRING_DIRECTION { None, Left, Right };
    Bounds bounds{{}, {}};

    Bounds ContentBounds() override { return bounds; }
    ESPRING_DIRECTION SpringDirection() const { return mSpringDirection; }
    void DisableSpring() override;

protected:
    void OnOverscroll(Vec3 outside) override;

private:
    ESPRING_DIRECTION mSpringDirection = None;
};

// On a cell outside the scroll view, this passes drags on to the scroll view.
class UIReuseDragScrollView : public DragRelay {};
