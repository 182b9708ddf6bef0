#pragma once
#include "engine/object/date_time.h"
#include "engine/ui/element.h"
#include "protocol/list.h"
#include "ui/framework/landing_place.h"
#include "ui/framework/popups/popup_base_type1.h"

// The player's three best catches in the contest, with their rank and the time left. A catch is only listed once its
// flying icon has landed.
class PondFishingBestWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Pond Fishing Best Widget";
    std::vector<Ptr<SceneObject>> sizeSlot; // best first
    Ptr<TextLabel> pondFishingTime;

    // Returns the index of the slot that a fish of this size would get, or one beyond the last slot if it gets none.
    int CurrentRank(int size) const;
    Ptr<SceneObject> GetBestListTarget(int index);   // where a catch flies to; the slot flashes when the catch lands
    void UpdatePondFishingInfo() { OnUpdateView(); } // called when a flying catch lands

protected:
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnUpdateState() override;

private:
    void ShowRank();
    void ShowTimeLeft();

    Child<TextLabel> rankLabel{"Child/Rank/Weight/Contest-Rank"}, weightLabel{"Child/Rank/Weight/Weight-Value"};
    Child<SpriteView> crown{"Child/Rank/Weight/Icon-Rank"};
    List<int32_t> oldFishSizeList; // the weights that are shown
    int targetIndex = -1;          // the slot that will flash; -1: none
    int64_t secondsShown = -1;
};

// Where flying catches land: in the slot for their size.
class BestCatchesPlace final : public LandingPlace {
public:
    Ptr<SceneObject> PlaceFor(int size) override;
    void OnRewardLanded() override;
};
