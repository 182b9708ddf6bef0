// The cells in DwellerWidget.
#pragma once
#include "engine/math/vec2.h"
#include "engine/ui/controls.h"
#include "features/dwellers/dweller_views.h"
#include "ui/framework/effects/state_marks.h"
#include "ui/framework/items/t_item_grid.h"

class DwellerData;

// Any dweller, whether or not they live in the town, with the player's tickets for them. A tap opens their card.
class DwellerListSlot final : public Component {
public:
    void Show(DwellerGrades::Grade grade);
    void OnClickDwellerInfo();

private:
    Child<DwellerView> view{"Card"};
    Child<DwellerTicketView> tickets{"Ticket"};
    Child<TextLabel> hint{"Hint"};
    int32_t groupID = 0;
};

// A grade that a dweller has reached, with the rewards of its missions. A tap opens the missions.
class DwellerMissionIconSlot final : public Component {
public:
    void Show(DwellerGrades::Grade grade);
    void OnClickIcon();

private:
    Child<DwellerView> face{"Face"};
    Child<TItemGrid> rewards{"Rewards"};
    Child<StateMarks> complete{"Complete"};
    DwellerGrades::Grade grade;
};

// One of the town's dwellers, who can be dragged down to a workplace while resting. A tap shows a tooltip about them.
class DwellerActionWaitSlot final : public Component {
public:
    void Show(Ref<DwellerData> dweller);

    void OnClickDwellerFace();
    void OnDrag(Vec2); // dragging down picks up the dweller; dragging sideways scrolls the row
    void SwitchToDragHideFace(bool hide);
    void SwitchToDragView(); // called on the dragged copy; leaves only the face visible

private:
    Child<DwellerView> face{"Face"};
    Child<SceneObject> arrow{"Arrow"}, working{"Action"};
    Ref<DwellerData> dweller;
};

// A workplace: occupied, free, ready to be unlocked, or locked until the house has enough interior points.
class DwellerActionSlot final : public Component {
public:
    void ShowDweller(Ref<DwellerData> dweller);
    void ShowEmpty();
    void ShowUnlockable();
    void ShowLocked(int interiorPoint);
    void ShowPossible(DwellerGrades::Grade dragged); // previews a dragged dweller here; null: ends the preview

    void OnClickIncreaseCapacity();
    void OnClickDwellerFace();
    void OnClickLocked();

private:
    void ShowOnly(const Child<SceneObject>& shown);

    Child<SceneObject> owned{"Owned"}, empty{"Empty"}, unlockable{"Unlockable"}, locked{"Locked"};
    Child<DwellerView> worker{"Owned/Face"}, possible{"Empty/FaceTemp"};
    Child<TextLabel> boost{"Owned/Boost"}, points{"Locked/Label"};
    Ref<DwellerData> dweller;
};
