#pragma once
#include "state/avatar/my_avatar_data.h"
#include "ui/framework/popups/popup_base_type1.h"

// A level with its rewards.
class LevelUpWidget final : public PopupBaseType1 { // TODO showing them
public:
    static constexpr char Id[] = "Level Up Widget";
    enum class VIEW_TYPE { LEVEL_UP, LEVEL_PREVIEW };

    VIEW_TYPE viewType = VIEW_TYPE::LEVEL_UP;
    int level = 0, rewardCoin = 0, rewardCrystal = 0, rewardHeart = 0;
    std::vector<MyAvatarData::AssetAcquisition> rewardItems;
    bool isUpgrade = false;
};
