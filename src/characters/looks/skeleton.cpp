/*
 * Connects models to a skeleton in two ways: skinned parts are bound to its bones by name, and
 * items become children of a single bone. No state is kept here, so the caller holds on to the
 * result of FindSockets and passes it back in. An item is attached to its bone first and fitted
 * afterwards, because the fits set values relative to the parent.
 */
#include "characters/looks/skeleton.h"
#include "core/resources/resource_helper.h"
#include "engine/animation/clip_player.h"
#include "engine/render/mesh_renderer.h"
#include "foundation/log/log_channels.h"
#include "world/traits/character_traits.h"

namespace Skeleton {
Sockets FindSockets(Ptr<SceneObject> skeleton) {
    using enum EquipmentSocket;
    // A bone needs both the prefix and the ending: "Bip001 L Hand" becomes LeftHand, but "Bip001
    // Spine" doesn't match "Spine1". If several bones match, the first one visited keeps the
    // socket.
    static constexpr std::pair<const char*, EquipmentSocket> endings[] = {
        {"Head", HeadAcc}, {"Spine1", BodyAcc}, {"L Hand", LeftHand}, {"R Hand", RightHand}, {"Pelvis", Tail}};
    Sockets sockets;
    skeleton->ForEach([&](SceneObject& bone) {
        for (auto [ending, socket] : endings)
            if (bone.name.starts_with("Bip001 ") && bone.name.ends_with(ending)) sockets.try_emplace(socket, &bone);
    });
    return sockets;
}

void ShareBones(Ptr<SceneObject> part, Ptr<SceneObject> skeleton, const std::string& owner) {
    for (auto renderer : part->GetAllInChildren<SkinnedMeshRenderer>()) {
        for (auto& missing : renderer->BindTo(skeleton))
            DCon::LogWarning("Cannot found bone: {0} @{1}", missing, owner);
        // The pose now comes from the shared skeleton, so the part's own player is switched off. A
        // part without skinned meshes doesn't get here and keeps its player enabled.
        if (auto own = part->Get<ClipPlayer>()) own->SetEnabled(false);
    }
}

void FitIntoHand(EquipmentSocket hand, Ptr<SceneObject> holder, Ptr<SceneObject> model) {
    constexpr Vec3 palm{-0.075f, 0, 0};
    if (model->Get<ClipPlayer>()) return;
    holder->position = palm;
    // Only the left hand needs the half turn; in the right hand, the holder keeps its rotation.
    if (hand == EquipmentSocket::LeftHand) holder->SetAngles({0, 180, 0});
}

void AttachToSpecifiedBone(Ptr<SceneObject> holder, Ptr<SceneObject> model, const Sockets& sockets) {
    auto attachment = model->Get<TraitCharacterAttachment>();
    // If the model names no socket, or there is no bone for it, the holder stays where the caller
    // put it.
    if (auto bone = attachment ? At(sockets, attachment->socket) : nullptr) holder->SetParent(bone);
}

void FitOntoBody(Ptr<SceneObject> holder, Ptr<SceneObject> bodyModel) {
    auto place = bodyModel->Get<TraitCharacterAccSocket>();
    // Resets to zero if the body has no such trait, so that no offset from an earlier body
    // remains.
    holder->position = place ? place->offset : Vec3();
    holder->SetAngles(place ? place->eulerAngle : Vec3());
}

Ptr<SceneObject> SpawnGradeEffect(Blueprint::EquipmentGrade grade) {
    using enum Blueprint::EquipmentGrade;
    // The effect is spawned without a parent, so the caller has to attach it and later destroy it,
    // as EquipParts::Load does through partChilds.
    if (grade != B && grade != A && grade != S) return nullptr;
    return ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, 0, "FX_BuffA01_" + Name(grade), nullptr);
}
}
