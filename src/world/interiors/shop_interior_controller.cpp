/*
 * Fills a shop's room with its goods and keeps them in step with ShopData. LoadDisplayObject picks
 * a way to show each item by the shop's type and the slot's schedule: equipment, a covering sample
 * or a piece of furniture. Each way ends in MakeGoodsTouchable, which stores the item in a
 * ShopDisplay, and HasNewGoods later compares those with the data. Slots, mannequins and frames
 * belong to the room and are reused, so unloading strips them instead of destroying them. Buyers'
 * signs are kept apart, in buyerSignList.
 */
#include "world/interiors/shop_interior_controller.h"
#include "characters/looks/character_outfit.h"
#include "characters/looks/equip_parts.h"
#include "characters/looks/equipment_item.h"
#include "characters/looks/setup_animation.h"
#include "core/resources/layer_def.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/physics/collider.h"
#include "engine/render/mesh_renderer.h"
#include "foundation/log/log_channels.h"
#include "foundation/math/random.h"
#include "protocol/avatar.h"
#include "protocol/interior.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "protocol/shop.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/shop_data.h"
#include "world/interiors/interior_manager.h"
#include "world/interiors/interior_object.h"
#include "world/interiors/shop_display.h"
#include "world/objects/go_helper.h"
#include "world/objects/identity.h"
#include "world/objects/thing_marks.h"
#include "world/traits/trait_touchable.h"

COMPONENT(ShopDisplay, Component)

Ref<ShopData> CurrentShop() {
    auto room = InteriorManager::Instance().Find<ShopInteriorController>();
    return room ? As<ShopData>(At(DataManager::Instance().Buildings, room->Data->BuildingId)) : nullptr;
}

std::string DisplayModelName(const Blueprint::Furniture& piece) { return piece.Name + (piece.DpTemplate ? "_dp" : ""); }

int64_t ShopDisplay::BuyerId() const { return buyerInfo ? buyerInfo->AvatarID : 0; }

ShopInteriorController::ShopInteriorController(Ref<ShopInteriorData> data)
    : InteriorController(data->InteriorId, Room::Of(*data->BuildingInteriorRef)), Data(data) {}

void ShopInteriorController::OnLoad() {
    // The base class must go first, because the slots are children of the object that it creates.
    InteriorController::OnLoad();
    LoadDisplayItems();
}

void ShopInteriorController::OnFree() {
    if (auto shop = Shop()) shop->SetShopChanged(false); // however the player leaves, they have seen the goods
    // This must come before the base class destroys the room, because the slots can't be found
    // afterwards.
    UnloadDisplayItems();
    InteriorController::OnFree();
}

Ref<ShopData> ShopInteriorController::Shop() const {
    return As<ShopData>(At(DataManager::Instance().Buildings, Data->BuildingId));
}

Ptr<SceneObject> ShopInteriorController::Slots() const {
    return Loaded ? GOHelper::FindChild(GetSceneObject(), "SocketDisplay") : nullptr;
}

void ShopInteriorController::PlayFxDP() {
    if (interiorObject) interiorObject->ChangeFxChange();
}

// ---- slots

static bool IsSoldOut(const Orvo::ShopItem& item) { return item.State == Orvo::ShopItemState::SoldOut; }

bool ShopInteriorController::HasNewGoods() const {
    // A slot counts as new if it shows nothing, shows another item, or shows as sold out what is
    // now for sale. The reverse isn't new: an item on display that has since been sold gives
    // false. Shop() must not be null here.
    return std::ranges::any_of(OrEmpty(Shop()->DpItems), [&](auto& item) {
        auto shown = DisplayAt(item->SlotNo);
        if (!shown || shown->refId != item->ItemRef) return true;
        return shown->sellingState == Orvo::ShopItemState::SoldOut && !IsSoldOut(*item);
    });
}

void ShopInteriorController::LoadDisplayItems() {
    auto shop = Shop();
    if (!shop || !Loaded) return;
    // If DpItems is null, the goods already on display stay.
    if (shop->DpItems) UnloadDisplayItems();
    for (auto& item : OrEmpty(shop->DpItems)) Guard("goods on display", [&] { LoadDisplayObject(*item); });
    // The timer is set even without goods, so the request at the expiry time is still sent.
    interiorObject->SetShopItemStatus(shop->DpExpireAt, int32_t(shop->BuildingId.No));
}

void ShopInteriorController::ChageDisplayItem(int slotNo) {
    auto slot = Slots() ? Slots()->Find(std::to_string(slotNo)) : nullptr;
    if (!slot || !Shop()) return;
    UnloadDisplayObject(slot);
    // UnloadDisplayObject doesn't touch the buyer's sign, so it is removed here by slot number.
    RemoveMark(buyerSignList[slotNo]);
    for (auto& item : OrEmpty(Shop()->DpItems))
        if (item->SlotNo == slotNo) LoadDisplayObject(*item);
}

Ptr<ShopDisplay> ShopInteriorController::DisplayAt(int slotNo) const {
    auto slot = Slots() ? Slots()->Find(std::to_string(slotNo)) : nullptr;
    return slot ? slot->GetInChildren<ShopDisplay>() : nullptr;
}

void ShopInteriorController::UnloadDisplayItems() {
    if (auto slots = Slots())
        for (auto& slot : slots->Children()) UnloadDisplayObject(slot);
    for (auto& [slotNo, sign] : std::exchange(buyerSignList, {})) RemoveMark(sign);
}

static void MakeGoodsUntouchable(Ptr<SceneObject> stand) {
    // The slot and the mannequin outlive their goods, so these components have to be taken off
    // them. They go at once because a reload may follow directly, and its GetOrAdd must not pick
    // up the old ones.
    if (auto display = stand->Get<ShopDisplay>()) DestroyNow(Ptr<Component>(display));
    if (auto touchable = stand->Get<TraitTouchable>()) DestroyNow(Ptr<Component>(touchable));
}

void ShopInteriorController::UnloadDisplayObject(Ptr<SceneObject> slot) {
    MakeGoodsUntouchable(slot);
    // Loops over a copy, because destroying a child changes the slot's own list. "Character" and
    // "Frame" are kept for the next goods, and other children are destroyed.
    for (Ptr<SceneObject> child : std::vector(slot->Children()))
        if (child->name == "Character") {
            child->Get<EquipParts>()->UnLoad();
            MakeGoodsUntouchable(child);
        } else if (child->name != "Frame")
            DestroyNow(child);
}

void ShopInteriorController::LoadDisplayObject(const Orvo::ShopItem& item) {
    enum Display { Wallpaper = 3, Flooring = 4, Carpet = 5 };
    if (!Slots()) return;
    auto slot = Slots()->Find(std::to_string(item.SlotNo));
    if (!slot) return DCon::LogWarning("Cannot find slot {0}", item.SlotNo);
    // The slot number is also the ID of the schedule's row. A slot without a row stays empty.
    auto schedule = Row<Blueprint::ShopSchedule>(item.SlotNo);
    if (!schedule) return;
    // The shop's type is tested first, so an equipment shop ignores the schedule's Display. Shop()
    // isn't checked here; LoadDisplayItems and ChageDisplayItem do that before they call.
    if (Shop()->ShopRef->ShopType == Blueprint::ShopType::EquipmentShop)
        LoadDisplayEquipment(slot, item);
    else if (schedule->Display == Wallpaper || schedule->Display == Flooring)
        LoadDisplayFurnitureMaterial(slot, item);
    else
        LoadDisplayFurniture(slot, item, /*carpetType=*/schedule->Display == Carpet);
}

// ---- goods

static void MakeGoodsTouchable(Ptr<SceneObject> goods, const Orvo::ShopItem& item, StorageType storageType) {
    ResourceHelper::AddTouchIndoorAnim(goods);
    goods->GetOrAdd<TraitTouchable>();
    // Two slots with the same item get the same ID, so use slotNo in ShopDisplay to tell them
    // apart.
    goods->GetOrAdd<Identity>()->Set(InstanceID{IdentifierType::Display, item.ItemRef}, item.ItemRef);
    // An accessory already has a ShopDisplay, which runs its turning routine, so it is reused
    // here.
    auto display = goods->GetOrAdd<ShopDisplay>();
    display->slotNo = item.SlotNo;
    display->refId = item.ItemRef;
    display->storageType = storageType;
    display->sellingState = item.State;
    display->buyerInfo = item.BuyerInfo;
}

Ptr<SceneObject> ShopInteriorController::ShowSoldOut(Ptr<SceneObject> slot, const Orvo::ShopItem& item) {
    constexpr float signHeight = 1.5f;
    auto soldOut = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::Prop, 0, "SoldOutA01", slot);
    auto& sign = buyerSignList[item.SlotNo];
    RemoveMark(sign);
    // An item can be sold out without a buyer. It then gets the sold-out model but no profile
    // sign.
    if (item.BuyerId() != 0) ShowProfileSign(sign, item.BuyerInfo, soldOut, {.height = signHeight, .isOutdoor = false});
    return soldOut;
}

void ShopInteriorController::LoadDisplayFurniture(Ptr<SceneObject> slot, const Orvo::ShopItem& item, bool carpetType) {
    auto row = Row<Blueprint::Furniture>(item.ItemRef);
    if (!row) return;
    // A carpet named Rug loads "Rug_Goods". Another piece named Chair loads "Chair_dp" if its row
    // has DpTemplate, and otherwise "Chair".
    std::string name = carpetType ? row->Name + "_Goods" : DisplayModelName(*row);
    auto goods = IsSoldOut(item)
                     ? ShowSoldOut(slot, item)
                     : ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::Furniture, row->BundleNumber, name, slot);
    if (!goods) return;
    MakeGoodsTouchable(goods, item, StorageType::Furniture);
    goods->layer = LayerDef::touchable;
}

void ShopInteriorController::LoadDisplayFurnitureMaterial(Ptr<SceneObject> slot, const Orvo::ShopItem& item) {
    auto row = Row<Blueprint::Furniture>(item.ItemRef);
    if (!row) return;
    auto frame = slot->Find("Frame");
    if (IsSoldOut(item))
        MakeGoodsTouchable(ShowSoldOut(slot, item), item, StorageType::Furniture);
    else if (auto sample =
                 ResourceHelper::Load<Material>(E_BUNDLE_TYPE::Furniture, row->BundleNumber, row->Name + "_Goods"))
        frame->Get<MeshRenderer>()->materials = {sample};
    // A sample is just a material on the slot's own frame, with no object of its own, so the slot
    // itself becomes the goods. If the material can't be loaded, the frame keeps its previous one.
    MakeGoodsTouchable(slot, item, StorageType::Furniture);
    // Unloading leaves the frame as it was, so it must be shown again here when a sold-out item is
    // replaced by one for sale.
    frame->SetActive(!IsSoldOut(item));
}

// Rotates the goods around the middle of their model and keeps that middle where the object is now. The model's origin
// isn't suitable, because it is inside the character who wears the accessory.
static Routine TurnForEver(Ptr<SceneObject> goods, Vec3 middle) {
    constexpr float secondsPerTurn = 5;
    // Read once, before the loop starts to move the object, so the caller must set the position
    // before it starts the routine.
    const Vec3 place = goods->position;
    // A turn of 360 degrees in 5 seconds is 72 degrees per second, or 1.44 degrees for a frame of
    // 0.02 seconds. The remainder keeps the angle below 360, so it doesn't lose precision as it
    // grows.
    for (float angle = 0;; angle = std::fmod(angle + 360 * Time::delta / secondsPerTurn, 360.f)) {
        goods->SetAngles({0, angle, 0});
        // `middle` is in the model's units, so it is rotated and scaled before it is subtracted.
        // With a middle of {1, 0, 0}, a scale of 2 and an angle of 0, the origin moves to 2 units
        // left of `place`, which puts the middle exactly there. Using scale.x alone requires the
        // same scale on each axis.
        goods->position = place - goods->rotation * middle * goods->scale.x;
        YIELD();
    }
}

static Ptr<SceneObject> ShowBodyAccessory(Ptr<SceneObject> slot, const Blueprint::Equipment& row) {
    auto goods = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::CharacterEquipment, row.BundleNumber, row.Name, slot);
    if (!goods) return nullptr;
    goods->position = {0, 0.5f, 0};
    goods->scale = {row.DpRate, row.DpRate, row.DpRate};
    goods->layer = LayerDef::touchable;
    Bounds model;
    // World bounds depend on position and scale, so both are set above. ToLocal below turns the
    // centre back into the model's units.
    for (auto& part : goods->GetAllInChildren<Renderer>()) model.Include(part->WorldBounds());
    auto box = goods->GetOrAdd<BoxCollider>();
    // Dividing by the scale cancels it: with a DpRate of 0.5 the box is 2 units wide in the model
    // and 1 unit in the slot. DpRate must not be 0.
    box->size = Vec3{1, 1, 1} * (1 / row.DpRate); // as wide as the stand that the goods are on
    box->center = goods->ToLocal(model.Center());
    goods->GetOrAdd<ShopDisplay>()->StartRoutine(TurnForEver(goods, box->center));
    return goods;
}

// Dresses the mannequin in that piece of equipment only, and gives it the player's hair colour and a random pose.
static void SetEquipmentPart(Ptr<EquipParts> mannequin, const Blueprint::Equipment& row) {
    using Blueprint::Gender;
    constexpr int32_t skinColor = 1, poses = 3;
    auto& mine = *DataManager::Instance().MyAvatar->Appearence;
    auto look = New<CharacterAppearenceData>();
    // Equipment for both genders is shown on the player's own.
    look->Gender = row.Gender == Gender::Both ? mine.Gender : row.Gender;
    look->SetHairColor(mine.HairColorRefID);
    look->SetSkinColor(skinColor);
    auto& base = look->Gender == Gender::Female ? EquipmentItem::FemaleParts : EquipmentItem::MaleParts;
    // The basic hair, body and face go in first and the goods last, so that the basic parts can't
    // take the place of the piece for sale.
    for (int32_t piece : {base.hair, base.body, base.face}) look->SetEquipment(piece);
    look->SetEquipment(row.ID);
    CharacterHelper::LoadEquip(mannequin, look, /*useGradeFx=*/row.Socket == Blueprint::Socket::Body);

    auto pose = mannequin->Get<SetupAnimation>();
    if (!pose) return;
    // A male look gets m_pose1, m_pose2 or m_pose3, and any other look gets the same numbers with
    // a "w".
    pose->playClip = Format("{0}_pose{1}", look->Gender == Gender::Male ? "m" : "w", Random::Range(1, poses + 1));
    pose->ResetPlay();
}

void ShopInteriorController::LoadDisplayEquipment(Ptr<SceneObject> slot, const Orvo::ShopItem& item) {
    // An ItemRef of 0 means that the slot has no item, so nothing is loaded, not even a sold-out
    // model.
    if (item.ItemRef == 0) return;
    // The row may be null for a sold-out item, which is shown without it. The other two cases need
    // both the row and a mannequin.
    auto row = Row<Blueprint::Equipment>(item.ItemRef);
    auto mannequin = slot->GetInChildren<EquipParts>();
    Ptr<SceneObject> goods;
    if (IsSoldOut(item))
        goods = ShowSoldOut(slot, item);
    else if (row && mannequin && row->Socket == Blueprint::Socket::BodyAcc)
        goods = ShowBodyAccessory(slot, *row);
    else if (row && mannequin) {
        SetEquipmentPart(mannequin, *row);
        // The mannequin itself becomes the goods, which is why unloading clears its components
        // instead of destroying it.
        goods = mannequin->object;
    }
    // Goods are null if the row or the mannequin is missing, or if no model was created.
    if (!goods) return;
    MakeGoodsTouchable(goods, item, StorageType::Equipment);
    slot->layer = LayerDef::collision_touchable;
}
