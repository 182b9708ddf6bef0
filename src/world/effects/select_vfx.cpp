#include "world/effects/select_vfx.h"
#include "core/resources/resource_helper.h"
#include "engine/animation/clip_player.h"

void SceneHelper::SelectVFX::PlayAnim(Ptr<SceneObject> target) {
    if (auto player = ResourceHelper::AddTouchAnim(target)) player->Play("SelectTarget_Focus");
}
