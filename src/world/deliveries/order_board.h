#pragma once
#include "engine/object/date_time.h"
#include "world/landmarks/watchful_prop.h"

class BoardOrderItemData;
class ClipPlayer;
class MeshCombiner;

// The board with the player's orders. The balloon beside it takes delivered goods away and brings their reward. A
// visitor sees the papers, but not which orders can be filled.
class OrderBoard final : public WatchfulProp {
public:
    // The papers, indexed by slot number minus 1: in enoughSlots for orders that can be filled now, in notEnoughSlots
    // for the others.
    std::vector<Ptr<SceneObject>> enoughSlots, notEnoughSlots;
    Ptr<MeshCombiner> slotPaperCombiner; // on a parent of all papers
    Ptr<SceneObject> curtain;            // shown until the player's level allows orders
    Ptr<ClipPlayer> balloonDRT;          // makes the balloon sway; disabled while the balloon is flying
    Ptr<ClipPlayer> balloon;             // has the clips start, end and idle01
    Ptr<SceneObject> balloonBox, balloonCoin;

    static Ptr<OrderBoard> OfTown(); // null if the town has no order board

    static void CollectReward(Ref<BoardOrderItemData> order); // `order`: from BoardOrderData::GetCollectableOrder()

    // Starts the balloon's flight. The reward can already be collected shortly before the balloon lands.
    void SetOrderSupplied();
    void SetOrderDelivered(); // called when the reward has been collected

    bool IsBalloonFlying() const;
    float GetAnimProgressValue() const; // progress of the flight, from 0 to 1
    void SetRemainTime(float seconds);  // sets the seconds until the flight ends

    void UpdateActionMark(bool show) { SetTipAndBirdVisible(Blueprint::TipIconType::OrderBoard, show); }

    void Start() override;

private:
    void Watch() override;
    void Refresh() override;

    bool ShowPapersAndCheckGoods(); // true: one of the orders can be filled now

    Routine PlayBalloonAnim(Ref<BoardOrderItemData> order);
    void UpdateFlyingBalloon();
    void UpdateBalloon(); // shows the balloon on the ground, with the reward if one is waiting
    float FlightSeconds() const;

    DateTime beginTime;     // when the flight began, by the device's clock
    float progressTime = 0; // seconds since beginTime
};
