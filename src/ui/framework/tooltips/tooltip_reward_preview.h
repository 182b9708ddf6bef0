#pragma once
#include "ui/framework/items/t_item.h"
#include "ui/framework/tooltips/tooltip.h"

class TItemGrid;

// The rewards of a step of a track, below that step, until its opener hides it. They are set before UpdateView.
class TooltipRewardPreview final : public Tooltip {
public:
    static constexpr char Id[] = "Tooltip Reward Preview";

    int Coin = 0, Heart = 0, Crystal = 0;
    List<Ref<Orvo::RewardItem>> EquipmentReward, FurnitureReward, StuffReward, ArtifactReward, TicketReward,
        HeadImageFrameReward;
    TItems Items; // and these, of any kind

    void UpdateView(Ptr<SceneObject> pressed) { FillFor(pressed); }

protected:
    void OnUpdateView() override;
    void OnUpdateState() override { KeepsTarget(); }

private:
    TItems Rewards() const;

    Child<Element> frame{"Child/Frame"};
    Child<SceneObject> grid{"Child/Reward/Grid"};
};
