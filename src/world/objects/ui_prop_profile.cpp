/*
 * Fills a portrait sign and keeps it on its target. SetData has to come first, because AfterUpdate
 * and OnClick work with the target and the player that it stores.
 */
#include "world/objects/ui_prop_profile.h"
#include "engine/object/component_type.h"
#include "engine/render/mesh_renderer.h"
#include "protocol/avatar.h"
#include "ui/framework/pictures/head_pictures.h"
#include "ui/states/screens/avatar_info.h"
#include "world/effects/floating_pictures.h"

COMPONENT(UIPropProfile, Component, (profile))

void UIPropProfile::SetData(Ref<Orvo::AvatarBaseInfo> who, Ptr<SceneObject> followed, float height, bool outdoor,
    float width, bool isWait, bool isDoing) {
    helper = who;
    target = followed;
    isOutdoor = outdoor;
    EngineUtil::SetHead(profile, who->AvatarID, who->Head);
    // The offset goes on the child, because AfterUpdate overwrites the position of the sign
    // itself.
    drt->position = {width, height, 0};
    doneMark->SetActive(isWait);
    doingMark->SetActive(isDoing);
}

void UIPropProfile::AfterUpdate() {
    Get<UIPropTweenShowHide>()->UpdateVisibilityByPlace(isOutdoor);
    // Without a target, the sign stays where it was last.
    if (target) object->position = target->WorldPosition();
}

void UIPropProfile::OnClick() { Screens::ShowAvatarInfo(helper->AvatarID); }
