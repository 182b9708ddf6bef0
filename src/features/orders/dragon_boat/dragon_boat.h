#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/grid_layout.h"
#include "features/orders/box_slot.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/labels/t_timer.h"

class NetMessageContext;
class DragonBoatWidget;
struct BoatData;

// A boat on the screen of the dragon boats. It can be locked, ready to be built, waiting for goods, away, or back with
// its rewards.
class DragonBoat final : public Component, public IBoxHolder {
public:
    int32_t dragonBoatIndex = 1; // the boat's row in the Boat table

    void UpdateDragonBoatView(bool isMove); // isMove: the boat sails into view
    void PlaceWithoutSailing();             // makes the next boat appear without sailing in
    void MoveOutViewForSend();
    void MoveOutViewForReward();
    void ClearBoatBox() { rewards->SetItems({}); }
    bool IsMoveEffect() const { return isMoving; }

    void OnClickBox(Ptr<BoxSlot> slot) override;
    void OnClickBuildBoat();
    void OnClickSupplyNow(); // fills all boxes that can be filled
    void OnClickSwitch();    // exchanges the boat's order for another one
    void OnClickTimeSkip();
    void OnClickReward();
    void OnReturned() { UpdateDragonBoatView(/*isMove=*/true); }

    void Update() override;

private:
    class Filling;
    Ref<BoatData> Boat() const; // null: the boat isn't built yet
    Ptr<DragonBoatWidget> Screen() const;
    void ShowBoxes(const BoatData& boat);
    void ShowExpReward(const BoatData& boat); // shows the experience for filling the open boxes
    void MoveIn(Ptr<SceneObject> group, float from);
    void MoveOut(Ptr<SceneObject> group, float to, bool bringsNext);
    void SwitchBoat();
    void ShowTripTime(Ptr<BoxSlot> slot);

    bool isInit = false, isMoving = false;
    Ptr<Running> filling;

    Child<SceneObject> disable{"Disable"}, empty{"Empty"}, exist{"Exist"}, remainTime{"RemainTime"};
    Child<TextLabel> unlockLevel{"Disable/Qtys"};
    Child<PriceView> buildPrice{"Empty/Button-Build"};
    Child<SceneObject> loading{"Exist/Boat-Send"}, returned{"Exist/Boat-Receive"};
    Child<GridLayout> boxes{"Exist/Boat-Send/ItemGrid"};
    Child<SceneObject> payView{"Exist/Boat-Send/Pay"};
    Child<TItemView> pay{"Exist/Boat-Send/Pay/Sum"};
    Child<TItemGrid> rewards{"Exist/Boat-Receive/ItemGrid"};
    Child<SlideBar> progress{"RemainTime/Progress"};
    Child<TTimer> timer{"RemainTime/Time"};
    Child<PriceView> skip{"RemainTime/Button-Skip"}, switchPrice{"Button-Switch"};
    Child<SceneObject> supplyNow{"Button-Now"}, collect{"Button-Reward"};
};
