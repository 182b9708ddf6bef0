// The boxes of the capsule machine, and the lines of its prize history.
#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/items/t_item_view.h"

class GachaSlot final : public Component {
public:
    void UpdateSlot(const Orvo::GachaBox& box);
    void Light(float strength = 1); // stays lit until FadeLight is called
    void FadeLight(float seconds);
    void Flash(float seconds, float strength = 1); // lights up and fades again

private:
    Child<SpriteView> back{"Back"}, light{"Light"};
    Child<TItemView> prize{"Back"};
    Child<TextureView> icon{"Back/Icon"};
    Child<SceneObject> quantity{"Back/Qty"}, mark{"Mark"};
};

class GachaHistorySlot final : public Component {
public:
    void UpdateSlot(const Orvo::GachaChangePick& pick);
    void OnClickUserName();

private:
    Child<TItemView> prize{"Item"};
    Child<SpriteView> back{"Item"};
    Child<TextLabel> text{"Text"};
    int64_t avatarId = 0;
};

TItem ItemOf(Blueprint::GachaItemType type, int32_t itemRef, int32_t count);
