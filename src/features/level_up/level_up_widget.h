#pragma once
#include "engine/ui/element.h"
#include "state/avatar/my_avatar_data.h"
#include "ui/framework/items/t_item.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// Shows what a level unlocks, and its rewards. The level is either the one that the player has just reached
// (Jobs::LevelUp), or the next one.
class LevelUpWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Level Up Widget";
    enum class VIEW_TYPE { LEVEL_UP, LEVEL_PREVIEW };

    static void ShowPreview(); // does nothing outside the UI's normal state; at the highest level, only shows an alert

    // Set by the code that opens the widget. A preview takes its rewards from the tables instead.
    VIEW_TYPE viewType = VIEW_TYPE::LEVEL_UP;
    int level = 0;
    int rewardCrystal = 0;
    int rewardCoin = 0;
    int rewardHeart = 0;
    std::vector<MyAvatarData::AssetAcquisition> rewardItems;
    bool isUpgrade = false; // true: says that the new items are available now; false: that they will be
    Action<> closeHandler;

    void OnClickClose() override;

protected:
    void OnStart() override;
    void OnUpdateView() override;
    void OnBeginShrink() override { rewardItems.clear(); } // otherwise, the next level's items would be added to them

private:
    Child<SceneObject> deco{"Child/Deco"}, title{"Child/Title"};
    Child<TextLabel> levelLabel{"Child/Deco/Star/LV"}, nextLevelLabel{"Child/Title/Star/LV"};
    Child<TextLabel> newLabel{"Child/New/NewLabel"}, description{"Child/New/LevelUpDesc"};
    Child<ScrollGrid> newItemGrid{"Child/New/List"}, rewardItemGrid{"Child/Rewards/List"};
};
