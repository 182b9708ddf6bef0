#pragma once
#include "world/interiors/interior_controller.h"
#include <map>

class EquipParts;
class ShopData;
class ShopDisplay;
class ShopInteriorData;

// The room of a shop. Its goods are on the children of "SocketDisplay", which are named by slot number. An item isn't
// shown if its slot, table row or template is missing.
class ShopInteriorController final : public InteriorController {
public:
    explicit ShopInteriorController(Ref<ShopInteriorData> data);
    const Ref<ShopInteriorData> Data;

    bool HasNewGoods() const; // whether ShopData has goods that aren't on display yet
    void LoadDisplayItems();  // shows the goods in ShopData and requests new ones when they expire
    void ChageDisplayItem(int slotNo);
    void UnloadDisplayItems();
    Ptr<ShopDisplay> DisplayAt(int slotNo) const; // the goods there, or null; a new object whenever they change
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

    std::map<int, Ptr<SceneObject>> buyerSignList; // keyed by slot number
};
