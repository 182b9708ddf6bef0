#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"

struct AssetArgs;

// One reward of a mail.
class MailBoxMultiSlot : public Component {
public:
    enum class MultiSlotType {
        COIN,
        CRYSTAL,
        HEART,
        STUFF,
        FURNITURE,
        EQUIPMENT,
        ARTIFACT,
        SPECIALTY,
        TICKET,
        HEADIMAGEFRAME
    };
    using enum MultiSlotType;
    void UpdateViewMoney(MultiSlotType type, int amount);
    void UpdateView(MultiSlotType type, Ref<Orvo::RewardItem> item, bool isEnough = true);
    void PlayRewardEffect(AssetArgs& effects);
    void OnPressSlot();
    void OnReleaseSlot();

private:
    void Show(MultiSlotType type, const std::string& amount);
    Child<TextureView> iconTexture{"Icon"};
    Child<TextLabel> count{"Count"};
    Child<SpriteView> grade{"Grade"};
    Child<SceneObject> storageLock{"Lock"};
    MultiSlotType slotType = COIN;
    int rewardValue = 0;
    Ref<Orvo::RewardItem> reward;
};
