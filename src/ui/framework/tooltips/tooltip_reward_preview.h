#pragma once
#include "ui/framework/items/t_item.h"
#include "ui/framework/tooltips/tooltip.h"

class TItemGrid;

// Shows the rewards of a step in a reward track, below that step. Set the rewards before calling UpdateView. The code
// that opens it also has to hide it.
class TooltipRewardPreview final : public Tooltip {
public:
    static constexpr char Id[] = "Tooltip Reward Preview";

    int Coin = 0, Heart = 0, Crystal = 0;
    List<Ref<Orvo::RewardItem>> EquipmentReward, FurnitureReward, StuffReward, ArtifactReward, TicketReward,
        HeadImageFrameReward;
    TItems Items; // additional rewards, of any kind

    void UpdateView(Ptr<SceneObject> pressed) { FillFor(pressed); }

protected:
    void OnUpdateView() override;
    void OnUpdateState() override { HasTargetOrHide(); }

private:
    TItems Rewards() const;

    Child<Element> frame{"Child/Frame"};
    Child<SceneObject> grid{"Child/Reward/Grid"};
};
