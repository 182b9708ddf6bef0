// A character's hair, face and body, and the loading of everything that it wears.
#include "characters/attachments/character_tail.h"
#include "characters/attachments/pond_fishingrod.h"
#include "characters/base/character_base.h"
#include "characters/looks/character_face.h"
#include "characters/looks/character_outfit.h"
#include "characters/looks/character_part_proxy.h"
#include "characters/looks/skeleton.h"
#include "characters/states/character_state_wardrobe.h"
#include "core/resources/resource_helper.h"
#include "engine/render/mesh_renderer.h"
#include "foundation/transform_extensions.h"
#include "world/traits/trait_visibility.h"

namespace {
// Loads, swaps and frees the models that a character wears, one for each equipment socket, and
// shows a placeholder body for humans until the real one is there. A request for a socket that
// isn't in LoadedSockets is kept in delayedResources and waits in the scheduler. LoadDelayed later
// marks the socket as loaded and sends the stored request on, through ChangeParts for skinned
// parts and ChangeSocketItem for others. OnSetupPartResource finishes a loaded model: it shares
// bones, applies colors and fits hair to hat and accessory to body. WaitingSocket carries the
// socket through the scheduler as user data.
struct WaitingSocket final : Obj {
    explicit WaitingSocket(EquipmentSocket socket) : socket(socket) {}
    const EquipmentSocket socket;
};
}

// ---- the placeholder body

void CharacterBase::InitDefaultPart() {
    bool hasGender = gender == Blueprint::Gender::Male || gender == Blueprint::Gender::Female;
    auto body = EquippedAt(EquipmentSocket::Body);
    // A worn body counts only once it has a model, so the placeholder can appear while the real
    // body is still being loaded.
    if (!hasGender || boneSetName != "human" || (body && body->Model())) return;
    partsDefault = ResourceHelper::CreateDefaultCharacterPart(gender);
    if (!partsDefault) return;
    partsDefault->SetParent(object);
    partsDefault->SetActive(!hidden);
    ResetLocal(partsDefault);
    // Stands in for the visibility of the real body until SetUpBody replaces it; ScheduleLoad
    // passes it to the scheduler.
    traitVisible = partsDefault->GetInChildren<TraitVisibility>();
    ShareBones(partsDefault);
}

void CharacterBase::FreeDefaultPart() {
    if (!partsDefault) return;
    // Undoes the hiding done in InitDefaultPart, so the part is handed over active even if the
    // character is hidden.
    partsDefault->SetActive(true);
    ResourceHelper::DestroyDefaultCharacterPart(gender, std::exchange(partsDefault, nullptr));
}

// ---- changing

void CharacterBase::ChangeParts(EquipmentSocket socketType, Ref<EquipmentItem> equipmentRef, const PartColors& colors,
    const std::string& animSet, bool playAnim, bool forceReload) {
    Spawned = true;
    // LoadDelayed sets the bit in LoadedSockets before it calls back here, so its call gets past
    // this line. In the other order, the request would go back to the schedule instead of loading.
    if (!HasAny(LoadedSockets, socketType)) return ScheduleLoad(socketType, {equipmentRef, animSet, colors});
    if (!rootBone) return;
    auto worn = EquippedAt(socketType);
    // Only the model name and colors are compared, not animSet. Without an item this is false, so
    // taking a part off isn't mistaken for a repeated request.
    bool isSame = worn && equipmentRef && worn->ModelName == equipmentRef->ModelName && worn->Colors.LooksLike(colors);
    if (isSame && worn->SceneObject && !forceReload) return;

    auto resource = equipmentRef ? New<EquipmentResource>(equipmentRef) : nullptr;
    if (resource) {
        resource->AnimSet = animSet;
        resource->Colors = colors;
    }
    Wear(socketType, resource, socketType == EquipmentSocket::Face ? GetSocket(EquipmentSocket::HeadAcc) : object);
    if (playAnim) ChangeState(New<CharacterStateChangePart>());
}

void CharacterBase::ChangeHairColor(const PartColors& colors) {
    auto hair = EquippedAt(EquipmentSocket::Hair);
    if (!hair) return;
    // Stored on the worn part as well, because CheckHairType passes these colors on when it
    // reloads the hair.
    hair->Colors = colors;
    CharacterHelper::SetHairColor(hair->SceneObject, colors);
}

// Reads the colors from the face's request, so they are known before its model is loaded.
// LoadDelayed leaves the entry in place.
std::optional<PartColors> CharacterBase::GetSkin() const {
    auto face = delayedResources.find(EquipmentSocket::Face);
    return face == delayedResources.end() ? std::nullopt : std::optional(face->second.Colors);
}

int CharacterBase::GetLinkedHairType() const {
    auto hat = EquippedAt(EquipmentSocket::HeadAcc);
    return hat && hat->Item ? hat->Item->LinkedHairType : 0;
}

// Reloads the hair if the hat asks for another type than the model has, for example 2 instead of
// 0. The reload is forced, since item and colors are the same and ChangeParts would return early.
// Setting up either hair or hat leads here, so their order of loading doesn't matter.
void CharacterBase::CheckHairType() {
    auto hair = EquippedAt(EquipmentSocket::Hair);
    auto proxy = hair && hair->SceneObject ? hair->SceneObject->Get<CharacterPartProxy>() : nullptr;
    if (!proxy || proxy->GetHairType() == GetLinkedHairType()) return;
    ChangeParts(
        EquipmentSocket::Hair, hair->Item, hair->Colors, hair->AnimSet, /*playAnim=*/false, /*forceReload=*/true);
}

// Takes over the effect and destroys the previous one; null just removes it.
void CharacterBase::SetBoostFX(Ptr<SceneObject> fx) {
    DestroyNow(std::exchange(boostFX, fx));
    if (!fx) return;
    fx->SetParent(GetSocket(EquipmentSocket::BodyAcc));
    ResetLocal(fx);
}

// ---- scheduled loading

void CharacterBase::ScheduleLoad(EquipmentSocket socket, DelayedEquipment wanted) {
    // The newest request wins: if the socket is already waiting, its entry in the scheduler will
    // find this data instead of the older.
    delayedResources[socket] = std::move(wanted);
    if (IsPartLoadingScheduled(socket)) return;
    DelayedSockets |= socket;
    if (ImmediatePartsLoading)
        LoadDelayed(socket);
    else
        ResourceManager::Instance().AddToScheduler(this, object, traitVisible, New<WaitingSocket>(socket));
}

void CharacterBase::OnLoadScheduledResource(Ref<Obj> userData) { LoadDelayed(As<WaitingSocket>(userData)->socket); }

void CharacterBase::LoadDelayed(EquipmentSocket socket) {
    // EnsurePartsLoaded calls this for its whole list of sockets, so those without a waiting
    // request have to be skipped.
    if (!IsPartLoadingScheduled(socket)) return;
    LoadedSockets |= socket;
    DelayedSockets &= ~socket;
    auto wanted = delayedResources.at(socket);
    if (IsSkinnedPart(socket))
        ChangeParts(socket, wanted.Item, wanted.Colors, wanted.AnimSet, /*playAnim=*/false, /*forceReload=*/false);
    else
        ChangeSocketItem(socket, wanted.Item, /*playAnim=*/false);
}

void CharacterBase::EnsurePartsLoaded() {
    using enum EquipmentSocket;
    // Undefined serves as the empty set of sockets here.
    if (DelayedSockets == Undefined) return;
    // Doesn't wait for the scheduler, which may have dropped these parts when the town changed. The hair comes last,
    // because it depends on the hat.
    ResourceManager::Instance().RemoveFromScheduler(this);
    for (auto socket : {Face, Body, HeadAcc, BodyAcc, RightHand, LeftHand, Tail, Hair}) LoadDelayed(socket);
}

// ---- setting up a loaded model

void CharacterBase::OnSetupPartResource(EquipmentSocket socketType) {
    auto worn = EquippedAt(socketType);
    auto model = worn ? worn->Model() : nullptr;
    if (!model) return;
    auto holder = worn->SceneObject;
    switch (socketType) {
    case EquipmentSocket::Hair:
        ShareBones(model);
        CharacterHelper::SetHairColor(holder, worn->Colors);
        CheckHairType();
        break;
    case EquipmentSocket::Face:
        GetOrAdd<CharacterFace>()->SetFacePart(model, worn->Item->BundleNumber, model->name);
        CharacterHelper::SetFaceSkinColor(holder, worn->Colors.Color1, worn->Colors.RimColor, worn->Colors.RimPower);
        break;
    case EquipmentSocket::Body: SetUpBody(worn); break;
    case EquipmentSocket::HeadAcc: CheckHairType(); break;
    case EquipmentSocket::BodyAcc: ResetBodyAcc(); break;
    case EquipmentSocket::RightHand:
    case EquipmentSocket::LeftHand: Skeleton::FitIntoHand(socketType, holder, model); break;
    case EquipmentSocket::Tail: model->GetOrAdd<CharacterTail>(); break;
    case EquipmentSocket::Undefined: break;
    }
    // A rod is recognized by its name or animation set, whatever the socket. The name is tested
    // first, so a "fishrod2" gets a PondFishingrod even if its AnimSet is "fishrod".
    auto hold = [&](auto& rod) { rod.actor = this; };
    if (worn->ModelName == "fishrod2")
        holder->Add<PondFishingrod>(hold);
    else if (worn->AnimSet == "fishrod")
        holder->Add<Fishingrod>(hold);
}

void CharacterBase::SetUpBody(Ref<EquipmentResource> body) {
    // Done before FreeDefaultPart, because traitVisible may still point into the placeholder.
    if (auto renderer = body->SceneObject->GetInChildren<SkinnedMeshRenderer>())
        traitVisible = renderer->GetOrAdd<TraitVisibility>();
    FreeDefaultPart();
    ShareBones(body->Model());
    ResetBodyAcc();
    CharacterHelper::SetBodySkinColor(body->SceneObject, body->Colors.Color1, body->Colors.RimPower);
}

// Runs when either the body or its accessory is set up, so the one that arrives second completes
// the fit. The bone can be found without the body's model, but the fitting needs it.
void CharacterBase::ResetBodyAcc() {
    auto body = EquippedAt(EquipmentSocket::Body), accessory = EquippedAt(EquipmentSocket::BodyAcc);
    if (!body || !accessory || !accessory->Model()) return;
    Skeleton::AttachToSpecifiedBone(accessory->SceneObject, accessory->Model(), sockets);
    if (body->Model()) Skeleton::FitOntoBody(accessory->SceneObject, body->Model());
}

// ---- freeing the models

void CharacterBase::OnFreeResource() {
    UnoccupyProp();
    // Drops the waiting requests, so that the scheduler doesn't load parts for a character whose
    // models have been freed.
    if (DelayedSockets != EquipmentSocket::Undefined) {
        delayedResources.clear();
        DelayedSockets = {};
        ResourceManager::Instance().RemoveFromScheduler(this);
    }
    for (auto& [socket, worn] : std::map(equippedResources)) UnequipResource(worn); // a copy: a part may remove an item
    FreeDefaultPart();
    traitVisible = nullptr;
}
