// The states inside shops.
#pragma once
#include "protocol/names.h"
#include "ui/states/views/look_states.h"

class CharacterBase;
class CraftMaking;

// After a purchase, Willow walks to her machine and crafts the item, which then flies to the HUD. If she can't, the
// item flies immediately. This is just for show, because the player already owns the item.
class UIStateCraftShop final : public UIStateBase {
public:
    explicit UIStateCraftShop(Ref<Orvo::CraftShopItemBuyAck> payload);
    ~UIStateCraftShop() override;

    void Enter() override;
    bool HasCameraStateControl() const override { return true; }

private:
    bool PlayEffect();
    void BeginCrafting(Ptr<CharacterBase> willow);
    void ShowEffect(size_t step) const;
    void RewardItem();
    void FlyGoodsToPlayer();

    Ref<Orvo::CraftShopItemBuyAck> payloadObj; // null once the item is flying to the HUD
    Ptr<CraftMaking> machine;
};

// The avatar sits in the beauty shop's chair. When the player turns the avatar, the chair turns too.
class UIStateBeautyShop final : public UIStateTurningAvatar {
public:
    UIStateBeautyShop() : UIStateTurningAvatar(UIState::BeautyShop) {}

    void Enter() override;
    void Update() override;
    InputResult OnTouchEnd(Ray, Vec3) override { return InputResult::OverrideAndReturn; }
    InputResult OnRotate(float) override { return InputResult::OverrideAndReturn; }
    bool HasCameraStateControl() const override { return true; }

private:
    void OnTurned(float degrees) override { chairMeshAngle += degrees; }

    Ptr<SceneObject> chairMesh;
    float chairMeshAngle = 0; // the target angle, in degrees
};

// Shows a piece of furniture that a shop displays. Wallpapers and floors are shown in a room like the player's own, far
// above the town.
class UIStateDisplayFurniture final : public UIStateTurningAvatar {
public:
    explicit UIStateDisplayFurniture(Ptr<ShopDisplay> furnitureDP)
        : UIStateTurningAvatar(UIState::DisplayFurnitre), furnitureDP(furnitureDP) {}

    void Enter() override;
    void Leave() override;
    bool HasCameraStateControl() const override { return true; }
    void ShowApplyDisplyItem(); // shows the room for a wallpaper or a floor; does nothing for other furniture
    void RemoveInterior();      // removes the room and its camera until the room is shown again

private:
    const Ptr<ShopDisplay> furnitureDP; // the shop's display stand; null once the stand shows something else
    int32_t furnitureRef = 0;
    Ptr<SceneObject> interior, previewCamera;
    bool coversShop = false; // the room has been shown, and the shop ignores touches
};
