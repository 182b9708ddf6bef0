// The cells of DwellerWidget.
#pragma once
#include "engine/math/vec2.h"
#include "engine/ui/controls.h"
#include "features/dwellers/dweller_views.h"
#include "ui/framework/effects/state_marks.h"
#include "ui/framework/items/t_item_grid.h"

class DwellerData;

// One of all the dwellers, with his tickets. A tap opens his card.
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

// A grade that a dweller has reached, and what its missions bring. A tap opens them.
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

// One of the town's dwellers, who can be dragged down to a place of work. A tap tells of him.
class DwellerActionWaitSlot final : public Component {
public:
    void Show(Ref<DwellerData> dweller);

    void OnClickDwellerFace();
    void OnDrag(Vec2); // downwards it takes him along, sideways the row scrolls
    void SwitchToDragHideFace(bool hide);
    void SwitchToDragView(); // of the copy: only his face stays

private:
    Child<DwellerView> face{"Face"};
    Child<SceneObject> arrow{"Arrow"}, working{"Action"};
    Ref<DwellerData> dweller;
};

// A place of work: somebody has it, it is free, it can be opened, or the house isn't good enough yet.
class DwellerActionSlot final : public Component {
public:
    void ShowDweller(Ref<DwellerData> dweller);
    void ShowEmpty();
    void ShowUnlockable();
    void ShowLocked(int interiorPoint);
    void ShowPossible(DwellerGrades::Grade dragged); // who would come to this free place; null: nobody

    void OnClickIncreaseCapacity();
    void OnClickDwellerFace();
    void OnClickLocked();

private:
    void Switch(const Child<SceneObject>& shown);

    Child<SceneObject> owned{"Owned"}, empty{"Empty"}, unlockable{"Unlockable"}, locked{"Locked"};
    Child<DwellerView> worker{"Owned/Face"}, possible{"Empty/FaceTemp"};
    Child<TextLabel> boost{"Owned/Boost"}, points{"Locked/Label"};
    Ref<DwellerData> dweller;
};
