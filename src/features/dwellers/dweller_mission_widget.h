#pragma once
#include "features/dwellers/dweller_screen.h"
#include "features/dwellers/dweller_views.h"
#include "ui/framework/effects/state_marks.h"
#include "ui/framework/items/need_view.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/labels/t_widget_title.h"
#include "ui/framework/lists/scroll_grid.h"

// The missions that became available when a dweller reached a grade. Each mission has boxes, which the player fills
// with goods, a few at a time. Each delivery gives experience. Once all boxes are full, the reward can be collected.
class DwellerMissionWidget final : public DwellerScreen {
public:
    static constexpr char Id[] = "Dweller Mission Widget";

    static void Open(DwellerGrades::Grade grade); // opens the missions in front of the current screen
    DwellerGrades::Grade dwellerRef;

    void Collect(Ref<Orvo::DwellerMission> mission);

protected:
    void Refresh() override;
    void OnEndExpand() override;
    void OnBeginShrink() override;

private:
    Child<TWidgetTitle> title{"Child/Title"};
    Child<DwellerLookView> look{"Child/3DLook"};
    Child<SpriteView> badge{"Child/Grade"};
    Child<TextLabel> hint{"Child/Hint"};
    Child<ScrollGrid> missionGrid{"Child/List"};
};

class DwellerMissionSlot final : public Component {
public:
    void SetMissionSlot(Ref<Orvo::DwellerMission> mission);
    void OnClickItem();

private:
    Child<TItemView> reward{"Reward"};
    Child<StateMarks> state{"State"};
    Child<SceneObject> collect{"Collect"}, boxes{"Slots"};
    Ref<Orvo::DwellerMission> mission;
};

// A box in a mission. A long press shows a tooltip about the goods. A tap opens the screen for filling the box.
class DwellerMissionItemSlot final : public Component {
public:
    void SetItemSlot(Ref<Orvo::DwellerMissionBox> box, const Orvo::DwellerMission& mission);
    void OnClickItem();

private:
    Child<TItemView> goods{""};
    Child<NeedView> count{""};
    Child<SceneObject> need{"Need"}, available{"Enough"}; // available: the player has some of the goods
    Child<StateMarks> state{"State"};
    Ref<Orvo::DwellerMissionBox> box;
};
