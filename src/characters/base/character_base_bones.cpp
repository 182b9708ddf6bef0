// A character's skeleton, and the items attached to it.
#include "characters/base/character_base.h"
#include "characters/base/character_helper.h"
#include "characters/looks/character_part_proxy.h"
#include "characters/looks/skeleton.h"
#include "characters/states/character_state_wardrobe.h"
#include "core/config/game_config.h"
#include "core/resources/resource_helper.h"
#include "engine/object/template.h"
#include "engine/physics/collider.h"
#include "world/objects/go_helper.h"
#include <algorithm>

// Builds a character's bone hierarchy, finds the sockets on it and hangs item models under them.
// InitBones has to come first, since the sockets and the clip player both live on rootBone. An
// item request enters through ChangeSocketItem, which schedules it for later, adjusts a count or
// hands it to Wear. Wear then swaps the entry in equippedResources, the item's clips and its
// holder object.
static constexpr char HipsBone[] = "Bip001", NeckBone[] = "Bip001 Neck";
static constexpr float HipsHeight = 0.49f;

// ---- the skeleton

void CharacterBase::InitBones(const std::string& boneName, Blueprint::Gender newGender) {
    auto bones = PrototypeOf(ResourceHelper::LoadTemplate(E_BUNDLE_TYPE::CharacterAnimation, -1, "Bone_" + boneName));
    // Lets each proxy free its resource before rootBone is destroyed. The map is emptied first, so
    // no entry still leads to a model that is being removed.
    for (auto& [socket, worn] : std::exchange(equippedResources, {})) UnequipResource(worn);
    DestroyNow(rootBone);
    humanAnimClipNames.clear();
    busyAnimClips.clear();
    currentAnimName.clear();

    gender = newGender;
    boneSetName = boneName;
    rootBone = SceneObject::Create(boneName, object);
    rootBone->SetActive(!hidden);
    // FindBone searches by name, so without this exact name GetModelPosition would fall back to
    // the object's own position.
    Clone(bones->Find(HipsBone), rootBone)->name = HipsBone;
    sockets = Skeleton::FindSockets(rootBone);
    colliderOnRoot = CharacterHelper::AddBoxCollider(object, {0, 0.8f, 0}, {0.6f, 1.5f, 0.6f}, /*addRigidBody=*/true);
    ActivateRootCollider(true);
    // Default parts that already exist must be bound again, because rootBone is now a different
    // object.
    if (partsDefault) ShareBones(partsDefault);
}

void CharacterBase::ShareBones(Ptr<SceneObject> part) { Skeleton::ShareBones(part, rootBone, object->name); }

Ptr<SceneObject> CharacterBase::GetSocket(EquipmentSocket socketType) const { return At(sockets, socketType); }

// Keeps only a successful search. After a miss the cache stays null and the next call searches
// again.
Ptr<SceneObject> CharacterBase::FindBone(Ptr<SceneObject>& cached, const char* name) {
    if (!cached) cached = GOHelper::FindChild(object, name);
    return cached;
}

Ptr<SceneObject> CharacterBase::GetNeckTransform() {
    auto neck = FindBone(cachedNeck, NeckBone);
    return neck ? neck : object;
}

// Follows the animated hips, so the result can differ from the object's position. Hips at (3,
// 0.49, 5) give (3, 0, 5).
Vec3 CharacterBase::GetModelPosition() {
    auto hips = FindBone(cachedBip, HipsBone);
    return hips ? hips->WorldPosition() - Vec3{0, HipsHeight, 0} : object->WorldPosition();
}

void CharacterBase::SyncToModelTransform() {
    // Must be read before anything moves, because the hips hang under the object and shift with
    // it.
    Vec3 model = GetModelPosition();
    SetPosition({model.x, model.z});
    ResetModelPose();
    StopAnim();
    ForceUpdatePhysics();
}

// ---- items

void CharacterBase::ChangeSocketItem(EquipmentSocket socketType, Ref<EquipmentItem> equipmentRef, bool playAnim) {
    // The request is only queued here, even a null one that empties the socket, and playAnim has
    // no effect on this path.
    if (!HasAny(LoadedSockets, socketType))
        return ScheduleLoad(socketType, {equipmentRef, equipmentRef ? equipmentRef->AnimSet : "", {}});
    auto bone = GetSocket(socketType);
    if (!bone) return;
    auto worn = EquippedAt(socketType);
    if (worn && equipmentRef && worn->ModelName == equipmentRef->ModelName) {
        ++worn->EquipCount;
        return;
    }
    // Two equips of one model in a hand make the count 2. The first release lowers it to 1, and
    // the second gets past this test and empties the hand.
    if (worn && IsHand(socketType) && worn->EquipCount > 1) {
        --worn->EquipCount;
        return;
    }

    Wear(socketType, equipmentRef ? New<EquipmentResource>(equipmentRef) : nullptr, bone);
    // Comes after Wear, so that the head socket is already empty when the hair is checked.
    if (!equipmentRef && socketType == EquipmentSocket::HeadAcc) CheckHairType();
    if (!playAnim) return;
    if (!IsHand(socketType))
        ChangeState(New<CharacterStateChangePart>());
    else if (equipmentRef)
        ChangeState(New<CharacterStateEquip>());
    else
        ChangeState(New<CharacterStateEquipRelease>());
}

// Returns true for tools whose model must be loaded immediately, because the character uses it in the same frame.
static bool IsNeededAtOnce(const EquipmentItem& item) {
    using namespace GameConfig::Contents;
    constexpr int32_t tools[] = {ItemRefID_Clamhoe, ItemRefID_Ax, ItemRefID_Stick, ItemRefID_Fishrod, ItemRefID_Pot,
        ItemRefID_PondFishingrod, ItemRefID_Saw, ItemRefID_Trowel, ItemRefID_Slingshot, ItemRefID_Pickaxe};
    return std::ranges::count(tools, item.SourceRefID) > 0;
}

// Keeps the old resource in a local, because its clip names are still needed after its entry has
// been replaced. A null resource just leaves the socket empty.
void CharacterBase::Wear(EquipmentSocket socket, Ref<EquipmentResource> resource, Ptr<SceneObject> parent) {
    auto old = EquippedAt(socket);
    if (old) UnequipResource(old);
    SetEquipmentResource(socket, resource);
    ChangeEquipmentAnimSet(old, resource);
    if (!resource) return;
    auto holder = resource->SceneObject =
        SceneObject::Create(IsSkinnedPart(socket) ? "PartProxy" : "ItemProxy", parent);
    holder->SetActive(!hidden);
    holder->Add<CharacterPartProxy>()->Load(resource->Item, /*asyncLoad=*/!IsNeededAtOnce(*resource->Item));
}

void CharacterBase::SetEquipmentResource(EquipmentSocket socketType, Ref<EquipmentResource> resource) {
    equippedResources.erase(socketType);
    if (!resource) return;
    resource->EquipCount = 1;
    equippedResources[socketType] = resource;
}

// Taking the holder out of the resource makes a second call do nothing. The entry in
// equippedResources and the item's clips are left to the caller.
void CharacterBase::UnequipResource(Ref<EquipmentResource> resource) {
    auto holder = std::exchange(resource->SceneObject, nullptr);
    if (!holder) return;
    auto proxy = holder->Get<CharacterPartProxy>();
    if (!proxy) return ResourceHelper::DestroyCharacterPart(resource->ModelName, holder);
    proxy->OnFreeResource();
    DestroyNow(holder);
}

// Finishes a scheduled load of this socket first, so the answer reflects the latest request.
Ref<EquipmentResource> CharacterBase::GetEquipment(EquipmentSocket socket) {
    if (IsPartLoadingScheduled(socket)) EnsurePartsLoaded();
    return EquippedAt(socket);
}

Ref<EquipmentResource> CharacterBase::GetEquippedTool() {
    auto left = GetEquipment(EquipmentSocket::LeftHand), right = GetEquipment(EquipmentSocket::RightHand);
    return left ? left : right;
}
