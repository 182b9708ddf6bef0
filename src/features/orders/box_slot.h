#pragma once
#include "protocol/names.h"
#include "ui/framework/items/need_view.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/pictures/portrait_view.h"

class BoxSlot;

// A box of a raft, a dragon boat or an order. It takes `count` of one kind of goods.
struct DeliveryBox {
    int16_t no = 0; // 0: there is no box
    int32_t itemRef = 0, count = 0;
    bool isFull = false; // its owner has filled it, or accepted what a helper has brought
    bool asksHelp = false;
    int64_t helper = 0; // 0: nobody has helped
    Ref<Orvo::AvatarHead> helpersHead = {};

    bool IsOpen() const { return no && !isFull && !helper; }
    bool MayPlayerFill() const;    // guests can only fill boxes that ask for help
    bool CanPlayerFillNow() const; // the player is allowed to, and has the goods
    Ref<Orvo::MaterialItem> Goods() const;

    // Offers to sell missing goods to the player and asks before using the last seeds of a crop. Then calls `supply`,
    // which sends the goods. `depth`: the depth of the screen's panel.
    void AskThenSupply(Action<> supply, int depth) const;
};

// Implemented by the component that contains the boxes.
class IBoxHolder {
public:
    virtual void OnClickBox(Ptr<BoxSlot> slot) = 0;

protected:
    ~IBoxHolder() = default;
};

// Shows a box, which is locked, waits for goods, contains a helper's goods, or is full.
class BoxSlot final : public Component {
public:
    void Show(const DeliveryBox& shown);
    void ShowLocked(int32_t level); // `level`: the level at which the box is unlocked
    const DeliveryBox& Box() const { return box; }
    void OnClickSlot();

private:
    DeliveryBox box;

    Child<SceneObject> active{"Active"}, inactive{"InActive"}, closed{"Closed"};
    Child<TItemView> goods{"Active"};
    Child<NeedView> need{"Active"};
    Child<SceneObject> asksHelp{"Active/Help"}, isFull{"Closed/Checked"};
    Child<PortraitView> helper{"Closed/Helper"};
    Child<SceneObject> isAccepted{"Closed/Helper/Check"}, waits{"Closed/Helper/Help"};
    Child<TextLabel> level{"InActive/Lv"};
};
