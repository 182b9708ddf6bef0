#pragma once
#include "ui/framework/lists/ui_reuse_grid.h"

// Keeps the player's own row of a list in view: a copy of it stands at the list's edge while the row itself is beyond it.
// On an object with the list and the copy, whose place is in the middle of the list.
class PinnedRow final : public Component {
public:
    void Follow(int index); // of his entry; -1: he has none
    void ShowOwn();         // brings his entry into view, with two before it

    void AfterUpdate() override;

private:
    int own = -1;
    Child<UIReuseScrollView> scrollView{"List/View"};
    Child<UIReuseGrid> grid{"List/View/Grid"};
    Child<SceneObject> copy{"Mine"};
};
