#pragma once
#include "engine/ui/element.h"
#include "ui/framework/pictures/portrait_view.h"

class PondFishingPlayerData;

// A row in the contest's ranking, with the three best catches of its player.
class PondFishingRankSlot final : public Component {
public:
    void SetupSlot(Ref<PondFishingPlayerData> player, int rank); // null: nobody has that rank

private:
    void ShowCatches(const PondFishingPlayerData& player);

    Child<SceneObject> profile{"Profile"}, noProfile{"NoProfile"}, record{"Record"}, mine{"Mine"};
    Child<SceneObject> reward{"Reward"}, noReward{"NoReward"};
    Child<TextLabel> rankLabel{"Rank"}, name{"Profile/Name"}, size{"Record/Size"}, fame{"Reward/Qty"};
    Child<PortraitView> picture{"Profile/Pic"};
    Child<SpriteView> crown{"Crown"};
};
