/*
 * Builds a model from separately spawned templates: a skeleton, the skinned parts bound to its
 * bones, and items that hang from single bones. Load creates the skeleton once and then replaces
 * everything in partChilds. LoadParts has to run before LoadItems, because it sets `body`, onto
 * which the body accessory is fitted. Changed templates or colours take effect at the next Load.
 */
#include "characters/looks/equip_parts.h"
#include "characters/base/character_helper.h"
#include "characters/looks/character_face.h"
#include "characters/looks/character_outfit.h"
#include "engine/object/component_type.h"
#include "engine/object/template.h"
#include "world/objects/go_helper.h"

COMPONENT(EquipParts, Component,
    (templateBone, templateHair, templateFace, templateCloth, templateHeadAcc, templateBodyAcc, templateLHandAcc,
        templateRHandAcc, partParent, colorHair1, colorHairRim, colorSkinTint, clothGrade, addCollider, guiLayer,
        loadOnStart))

void EquipParts::Start() {
    if (loadOnStart) Load();
}

void EquipParts::SetHairColors(const PartColors& colors) {
    colorHair1 = colors.Color1;
    colorHair2 = colors.Color2;
    colorHair3 = colors.Color3;
    colorHairRim = colors.RimColor;
    hairRimPower = colors.RimPower;
}

void EquipParts::Load() {
    // Later loads keep the skeleton, so a new templateBone, partParent or addCollider has no
    // effect once it exists.
    if (!boneParent) InitSockets();
    DestroyParts();
    LoadParts();
    LoadItems();
    if (auto effect = Skeleton::SpawnGradeEffect(clothGrade)) {
        effect->SetParent(At(socketTransforms, EquipmentSocket::BodyAcc));
        partChilds.push_back(effect);
    }
    // Comes last so that it also reaches the parts, items and effect spawned above.
    if (guiLayer) GOHelper::ForeachRecursively(object, GOHelper::SetAs3DGUIObject);
}

void EquipParts::UnLoad() {
    DestroyParts();
    templateHair = templateFace = templateCloth = nullptr;
    templateHeadAcc = templateBodyAcc = templateLHandAcc = templateRHandAcc = nullptr;
}

void EquipParts::DestroyParts() {
    // The list is emptied before the first part is destroyed, so it holds no destroyed parts in
    // the meantime.
    for (auto part : std::exchange(partChilds, {})) DestroyNow(part);
}

void EquipParts::InitSockets() {
    boneParent = Instantiate(templateBone, partParent ? partParent : object);
    boneParent->name = "BONES";
    socketTransforms = Skeleton::FindSockets(boneParent);
    if (addCollider)
        CharacterHelper::AddBoxCollider(
            At(socketTransforms, EquipmentSocket::BodyAcc), {0, 0.1f, 0}, {0.6f, 1.5f, 0.6f}, /*addRigidBody=*/false);
}

Ptr<SceneObject> EquipParts::SpawnPart(Ref<Template> part, Ptr<SceneObject> parent) {
    return part ? partChilds.emplace_back(Instantiate(part, parent)) : nullptr;
}

// Hair and cloth are placed beside the skeleton and get their pose through ShareBones, while the
// face hangs from the head bone.
void EquipParts::LoadParts() {
    auto hair = SpawnPart(templateHair, boneParent->Parent());
    auto face = SpawnPart(templateFace, At(socketTransforms, EquipmentSocket::HeadAcc));
    body = SpawnPart(templateCloth, boneParent->Parent());
    for (auto part : {hair, body})
        if (part) Skeleton::ShareBones(part, boneParent, object->name);
    if (face) GetOrAdd<CharacterFace>()->SetFacePart(face, faceBundleNumber, face->name);
    CharacterHelper::SetHairColor(hair, {colorHair1, colorHair2, colorHair3, colorHairRim, hairRimPower});
    for (auto part : {face, body}) CharacterHelper::SetBodySkinColor(part, colorSkinTint, skinRimPower);
}

void EquipParts::LoadItems() {
    using enum EquipmentSocket;
    for (auto [socket, made] : {std::pair(HeadAcc, templateHeadAcc), std::pair(BodyAcc, templateBodyAcc),
             std::pair(LeftHand, templateLHandAcc), std::pair(RightHand, templateRHandAcc)}) {
        auto item = SpawnPart(made, At(socketTransforms, socket));
        if (!item) continue;
        // The item is its own holder here. It needs its final bone before the two fits, because
        // they set a position relative to the parent.
        Skeleton::AttachToSpecifiedBone(item, item, socketTransforms);
        if (IsHand(socket)) Skeleton::FitIntoHand(socket, item, item);
        // Without a body, the accessory keeps the position from its template.
        if (socket == BodyAcc && body) Skeleton::FitOntoBody(item, body);
    }
}
