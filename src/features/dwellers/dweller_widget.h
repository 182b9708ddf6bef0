#pragma once
#include "features/dwellers/dweller_screen.h"
#include "features/dwellers/dweller_slots.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/lists/scroll_grid.h"
#include <set>

// The dwellers of the player's town: who lives here and who can be invited, the missions of each grade that they have
// reached, and who is at work. A dweller at rest is dragged down onto the first free place.
class DwellerWidget final : public DwellerScreen {
public:
    static constexpr char Id[] = "Dweller Widget";
    enum Tab { DwellerTab, MissionTab, ActionTab };

    Child<TabBar> tabs{"Child/Tab"};
    Child<ScrollGrid> dwellerGrid{"Child/Dwellers/List"};      // its cells are named by their NPCs
    Child<ScrollGrid> actionWaitGrid{"Child/Actions/Waiting"}; // who can be sent to work
    Child<SceneObject> actionGrid{"Child/Actions/Places"}; // the places: first those that are taken, then the free ones

    void OnClickTab() { Refresh(); }
    void OnClickClose() override; // the camera follows who has just begun to work
    bool IsSlotDragging() const { return isSlotDragging; }

    // ---- a dweller's work: dweller_widget_actions.cpp
    void ShowTooltip(Ref<DwellerData> dweller, Ptr<SceneObject> beside);
    void OnHideTooltip();
    void OnClickDwellerPosition();
    void OnClickActionStop();
    void OnClickIncreaseCapacity();

    // ---- the drag of a waiting one, for DragDropDwellerActionSlot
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
    Ptr<DwellerActionSlot> FreeActionSlot() const; // null: all are taken

    Child<SceneObject> dwellers{"Child/Dwellers"}, missions{"Child/Missions"}, actions{"Child/Actions"};
    Child<ScrollGrid> missionGrid{"Child/Missions/List"};
    Child<SceneObject> tooltip{"Child/Actions/Tooltip"}, tooltipCard{"Child/Actions/Tooltip/Child"};
    Child<TextLabel> tooltipName{"Child/Actions/Tooltip/Child/Name"}, tooltipBoost{"Child/Actions/Tooltip/Child/Boost"};
    Child<TButtonEnabler> positionButton{"Child/Actions/Tooltip/Child/Position"};
    Child<TButtonEnabler> stopButton{"Child/Actions/Tooltip/Child/ActionStop"};

    bool isSlotDragging = false;
    Ref<DwellerData> selectedDweller;         // of the tooltip
    std::set<int32_t> actionDwellerWhenStart; // the groups of who was at work when the screen opened
};
