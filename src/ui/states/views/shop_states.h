// The states in the rooms of shops.
#pragma once
#include "protocol/names.h"
#include "ui/states/views/look_states.h"

class CharacterBase;
class CraftMaking;

// After a purchase Willow goes to her machine and makes the thing, which then flies to the player. When she can't, it
// flies at once. It is a show: the player has the thing already.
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
    void HandOverGoods();

    Ref<Orvo::CraftShopItemBuyAck> payloadObj; // null once the thing is on its way
    Ptr<CraftMaking> machine;
};

// The player sits in the beauty shop's chair, which turns along.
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
    float chairMeshAngle = 0; // to which it turns
};

// A piece of furniture on display. Wallpapers and floors are shown in a room like the player's own, far above the town.
class UIStateDisplayFurniture final : public UIStateTurningAvatar {
public:
    explicit UIStateDisplayFurniture(Ptr<ShopDisplay> furnitureDP)
        : UIStateTurningAvatar(UIState::DisplayFurnitre), furnitureDP(furnitureDP) {}

    void Enter() override;
    void Leave() override;
    bool HasCameraStateControl() const override { return true; }
    void ShowApplyDisplyItem(); // that room, when there is one to show
    void RemoveInterior();      // and its camera, until it is shown again

private:
    const Ptr<ShopDisplay> furnitureDP; // null as soon as its stand shows something else
    int32_t furnitureRef = 0;
    Ptr<SceneObject> interior, previewCamera;
    bool coversShop = false; // with that room: the shop takes no touches
};
