/*
 * Creates, updates and removes the marks above things. The only state is the caller's Ptr, which
 * is passed by reference: it is filled on the first call and reused after that.
 */
#include "world/objects/thing_marks.h"
#include "core/game/game_manager.h"
#include "core/resources/resource_helper.h"
#include "world/cached_scene_objects.h"
#include "world/effects/touchable_fx.h"
#include "world/objects/ui_prop_profile.h"

void ShowMark(Ptr<SceneObject>& mark, const std::string& templateName, bool isOutdoor) {
    auto& scene = *GameManager->Scene;
    auto group = isOutdoor ? scene.OutdoorMarkGroup : scene.FXGroup;
    // An existing mark keeps its template and group, even if the arguments are different now.
    // Remove it first to change them.
    if (!mark) mark = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, templateName, group);
}

void ShowMarkOf(Ptr<SceneObject> thing, Ptr<SceneObject>& mark, const std::string& templateName, bool isOutdoor) {
    ShowMark(mark, templateName, isOutdoor);
    // Runs for a reused mark too, so the mark can switch to another thing.
    mark->GetOrAdd<TouchProxy>()->thing = thing;
}

void RemoveMark(Ptr<SceneObject>& mark) { Destroy(std::exchange(mark, nullptr)); }

void ShowProfileSign(
    Ptr<SceneObject>& sign, Ref<Orvo::AvatarBaseInfo> who, Ptr<SceneObject> target, ProfileSignPlace place) {
    ShowMark(sign, "ICON_3D_Profile", place.isOutdoor);
    sign->Get<UIPropProfile>()->SetData(
        who, target, place.height, place.isOutdoor, place.width, /*isWait=*/false, /*isDoing=*/false);
}
