#pragma once
#include "world/interiors/interior_controller.h"
#include <map>

class EquipParts;
class ShopData;
class ShopDisplay;
class ShopInteriorData;

// The room of a shop, with its goods on the children of "SocketDisplay", which are named by their slots' numbers.
// An item whose slot, row or template is missing is not shown.
class ShopInteriorController final : public InteriorController {
public:
    explicit ShopInteriorController(Ref<ShopInteriorData> data);
    const Ref<ShopInteriorData> Data;

    bool HasNewGoods() const; // in the shop's model, which aren't on display yet
    void LoadDisplayItems();  // anew, as the shop's model has them; and waits for the next ones
    void ChageDisplayItem(int slotNo);
    void UnloadDisplayItems();
    Ptr<ShopDisplay> DisplayAt(int slotNo) const; // each change of its goods brings another; null: it has none
    void PlayFxDP();

private:
    void OnLoad() override;
    void OnFree() override;
    Ref<ShopData> Shop() const;
    Ptr<SceneObject> Slots() const;
    void UnloadDisplayObject(Ptr<SceneObject> slot);
    void LoadDisplayObject(const Orvo::ShopItem& item);
    void LoadDisplayFurniture(Ptr<SceneObject> slot, const Orvo::ShopItem& item, bool carpetType);
    void LoadDisplayFurnitureMaterial(Ptr<SceneObject> slot, const Orvo::ShopItem& item);
    void LoadDisplayEquipment(Ptr<SceneObject> slot, const Orvo::ShopItem& item);
    Ptr<SceneObject> ShowSoldOut(Ptr<SceneObject> slot, const Orvo::ShopItem& item);

    std::map<int, Ptr<SceneObject>> buyerSignList; // by slot
};
