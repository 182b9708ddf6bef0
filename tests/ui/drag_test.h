#pragma once
#include "ui/block_test.h"
#include "ui/framework/dragging/t_drag_drop_item.h"
#include "ui/states/manager/ui_manager.h"

// Drags one thing out of a screen. A component of the test plays both that screen and the part beside what is dragged, and
// notes in `told` what it hears.
class DragTest : public BlockTest {
protected:
    Ptr<SceneObject> screen, item;

    // A screen of this id with an item that has the component `slot`. The finger then takes it to `first`.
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
        Frames(1);
        EXPECT_TRUE(widgets.GetUIDragRoot()->Children().empty());
        EXPECT_FALSE(UIManager::Instance().IsItemDragging());
        EXPECT_TRUE(!item || item->ActiveSelf());
    }
};
