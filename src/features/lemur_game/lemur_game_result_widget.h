#pragma once
#include "engine/object/date_time.h"
#include "engine/ui/element.h"
#include "engine/ui/grid_layout.h"
#include "protocol/names.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

class LemurGameResultSlot final : public Component {
public:
    void UpdateSlot(const Orvo::LemurGamePlayer& player);

private:
    Child<TextLabel> name{"Name"}, points{"Point"};
    Child<SpriteView> crown{"Crown"};
    Child<SceneObject> frame{"Frame"}, frameMe{"FrameMe"};
};

// The ranking of a lemur game, and the player's rewards. Closing the screen collects the rewards. The screen closes
// automatically before they expire.
class LemurGameResultWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "LemurGame Result Widget";
    Ref<Orvo::LemurGameResultInfo> GameResult;
    DateTime RewardExpireAt;

    void OnClickReward();
    void OnNavigateBack() override { OnClickReward(); }

protected:
    void OnSetupView() override;
    void OnUpdateState() override;
    void OnBeginShrink() override;

private:
    void UpdateRewardInfo();

    Child<ScrollGrid> ranking{"DRT/rank"};
    Child<GridLayout> rewards{"DRT/reward/grid"};
};
