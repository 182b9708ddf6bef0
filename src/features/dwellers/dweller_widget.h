#pragma once
#include "features/dwellers/dweller_screen.h"
#include "features/dwellers/dweller_slots.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/lists/scroll_grid.h"
#include <set>

// The dwellers of the player's town. The first tab shows who lives here and who can be invited, the second the missions
// of each grade that a dweller has reached, and the third who is at work. A resting dweller who is dragged down gets
// the first free workplace.
class DwellerWidget final : public DwellerScreen {
public:
    static constexpr char Id[] = "Dweller Widget";
    enum Tab { DwellerTab, MissionTab, ActionTab };

    Child<TabBar> tabs{"Child/Tab"};
    Child<ScrollGrid> dwellerGrid{"Child/Dwellers/List"};      // each cell's name is the ID of its NPC
    Child<ScrollGrid> actionWaitGrid{"Child/Actions/Waiting"}; // all dwellers of the town, both resting and at work
    Child<SceneObject> actionGrid{"Child/Actions/Places"}; // workplaces: first the occupied ones, then the free ones

    void OnClickTab() { Refresh(); }
    void OnClickClose() override; // also makes the camera follow a dweller who has just started working
    bool IsSlotDragging() const { return isSlotDragging; }

    // ---- a dweller's work: dweller_widget_actions.cpp
    void ShowTooltip(Ref<DwellerData> dweller, Ptr<SceneObject> beside);
    void OnHideTooltip();
    void OnClickDwellerPosition();
    void OnClickActionStop();
    void OnClickIncreaseCapacity();

    // ---- dragging a resting dweller, for DragDropDwellerActionSlot
    void OnDragStartActionSlot();
    void OnDragReleaseActionSlot() { isSlotDragging = false; }
    void ShowPossibleActionSlot(int64_t group);
    void HidePossibleActionSlot();
    void RunDwellerActionSlot(int64_t group);

protected:
    void OnSetupView() override;
    void OnBeginShrink() override;
    void Refresh() override;

private:
    void ResetDwellerView();
    void ResetMissionView();
    void ResetActionView();
    Ptr<DwellerActionSlot> FindFreeActionSlot() const; // null: none is free

    Child<SceneObject> dwellers{"Child/Dwellers"}, missions{"Child/Missions"}, actions{"Child/Actions"};
    Child<ScrollGrid> missionGrid{"Child/Missions/List"};
    Child<SceneObject> tooltip{"Child/Actions/Tooltip"}, tooltipCard{"Child/Actions/Tooltip/Child"};
    Child<TextLabel> tooltipName{"Child/Actions/Tooltip/Child/Name"}, tooltipBoost{"Child/Actions/Tooltip/Child/Boost"};
    Child<TButtonEnabler> positionButton{"Child/Actions/Tooltip/Child/Position"};
    Child<TButtonEnabler> stopButton{"Child/Actions/Tooltip/Child/ActionStop"};

    bool isSlotDragging = false;
    Ref<DwellerData> selectedDweller;         // the dweller whom the tooltip is about
    std::set<int32_t> actionDwellerWhenStart; // the group IDs of the dwellers who were at work when the screen opened
};
