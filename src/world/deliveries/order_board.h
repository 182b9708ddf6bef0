#pragma once
#include "engine/object/date_time.h"
#include "world/landmarks/watchful_prop.h"

class BoardOrderItemData;
class ClipPlayer;
class MeshCombiner;

// The board on which the player's orders hang. The balloon beside it carries delivered goods away, and brings their reward.
// A visitor sees the papers, but not what can be done here.
class OrderBoard final : public WatchfulProp {
public:
    // A paper for each slot, by its number less 1: of an order that can be filled now, and of any other.
    std::vector<Ptr<SceneObject>> enoughSlots, notEnoughSlots;
    Ptr<MeshCombiner> slotPaperCombiner; // above all of them
    Ptr<SceneObject> curtain;            // until the player's level allows orders
    Ptr<ClipPlayer> balloonDRT;          // lets the balloon sway; rests while it flies
    Ptr<ClipPlayer> balloon;             // has the clips start, end and idle01
    Ptr<SceneObject> balloonBox, balloonCoin;

    static Ptr<OrderBoard> OfTown(); // null: its ground has none

    static void CollectReward(Ref<BoardOrderItemData> order); // from BoardOrderData::GetCollectableOrder()

    void SetOrderSupplied();  // the balloon flies; when it has nearly landed, the board is idle again
    void SetOrderDelivered(); // the reward has been taken

    bool IsFlying() const;
    float GetAnimProgressValue() const; // of the flight: 0 to 1
    void SetRemainTime(float seconds);  // after which the flight ends

    void UpdateActionMark(bool show) { ShowTipAndBird(Blueprint::TipIconType::OrderBoard, show); }

    void Start() override;

private:
    void Watch() override;
    void Refresh() override;

    bool ShowOrders(); // true: one of them can be filled now

    Routine PlayBalloonAnim(Ref<BoardOrderItemData> order);
    void PoseBalloon();
    void UpdateBalloon(); // on the ground, with the reward that waits
    float AnimTime() const;

    DateTime beginTime;     // of the flight, by the device's clock
    float progressTime = 0; // seconds since then
};
