#pragma once
#include "ui/framework/widget_base.h"

// The player's best catches, during a contest.
class PondFishingBestWidget final : public WidgetBase { // TODO the list
public:
    static constexpr char Id[] = "Pond Fishing Best Widget";
    int CurrentRank(int /*weight*/) const { return 0; }
    Ptr<SceneObject> GetBestListTarget(int /*rank*/) const { return object; }
    void UpdatePondFishingInfo() {}
};
