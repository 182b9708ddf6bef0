#pragma once
#include "engine/ui/element.h"

// An entry of the level's screen: something that the level opens, or gives.
struct RewardOpenSlot {
    enum REWARD_OPEN_TYPE {
        NONE,
        CRYSTAL,
        COIN,
        HEART,
        STUFF,
        FURNITURE,
        EQUIPMENT,
        FACTORY,
        RANCH,
        FARM,
        FIELDPROP,
        DWELLERTICKET,
        NORMALTICKET,
    };
    static constexpr int NoBundle = -1;

    REWARD_OPEN_TYPE slotType = NONE;
    int refId = 0;               // its row; money has none
    std::string resourceName;    // of its icon
    int bundleNumber = NoBundle; // likewise
    std::string extName;         // in the player's language
    int count = 0;               // 0 isn't shown
};

// Shows one entry. While it is pressed, a tooltip tells more.
class LevelUpSlot final : public Component {
public:
    void SetSlotItem(int level, RewardOpenSlot entry);
    const RewardOpenSlot& SlotInfo() const { return slotInfo; }
    void OnPressSlot();
    void OnReleaseSlot();

private:
    Child<TextureView> itemTexture{"Icon"};
    Child<TextLabel> count{"Count"};
    Child<SpriteView> grade{"Grade"};
    RewardOpenSlot slotInfo;
};
