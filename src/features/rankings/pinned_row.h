#pragma once
#include "ui/framework/lists/ui_reuse_grid.h"

// Keeps the player's own row in a list visible. While the row is scrolled out of view, a copy of it is shown at the
// nearest edge of the list. Belongs on the parent of the list and the copy.
class PinnedRow final : public Component {
public:
    void SetOwnRow(int index); // `index`: the player's row; -1: the player isn't listed
    void ScrollToOwnRow();     // scrolls to the player's row, leaving two rows visible above it

    void AfterUpdate() override;

private:
    int own = -1;
    Child<UIReuseScrollView> scrollView{"List/View"};
    Child<UIReuseGrid> grid{"List/View/Grid"};
    Child<SceneObject> copy{"Mine"};
};
