#pragma once
#include "ui/block_test.h"
#include "ui/framework/dragging/t_drag_drop_item.h"
#include "ui/states/manager/ui_manager.h"

// Drags one thing out of a screen. A component of the test is used both for that screen and for the dragged thing, and
// writes its calls to `told`.
class DragTest : public BlockTest {
protected:
    Ptr<SceneObject> screen, item;

    // Makes a screen with this ID, and an item in it that has the component `slot`. Then drags that to `first`.
    template<class Witness> void Take(const std::string& screenID, const std::string& slot, Vec2 first) {
        Witness::told.clear();
        screen = widgets.Create(screenID, "Sample Slot");
        screen->position = {0, 300, 0};
        screen->Add<Witness>();
        item = Place("Bread @Element size=80,80 @" + slot);
        item->Add<Witness>();
        item->SetParentInPlace(screen);
        Press({0, 0});
        Move(first);
    }
    void ExpectNothingLeft() {
        RunFrames(1);
        EXPECT_TRUE(widgets.GetUIDragRoot()->Children().empty());
        EXPECT_FALSE(UIManager::Instance().IsItemDragging());
        EXPECT_TRUE(!item || item->ActiveSelf());
    }
};
