/*
 * Fades a full-screen picture with a tip by changing the alpha of the whole panel. Both fades call
 * Show first, which fills in the picture and texts only if the object was inactive, so a cover
 * keeps its tip from FadeOut to FadeIn. Hide at the end of FadeIn lets the next Show fill them in
 * again.
 */
#include "ui/framework/overlays/scene_transition_widget_kit.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "engine/ui/element.h"
#include "engine/ui/layer_panel.h"
#include "state/tables/blueprint_storage.h"

COMPONENT(SceneTransitionWidgetKit, Component)

void SceneTransitionWidgetKit::Show() {
    if (object->ActiveSelf()) return; // keeps the current tip
    SetActive(true);
    int tip = 0;
    screenshot->texture = ResourceHelper::GetLoadingTipTexture(tip);
    auto text = [tip](const std::string& id) { // the application's own text, if the game's data lacks the tip
        std::string own = StringUtil::GetAppUIString(id + "0");
        return tip ? BlueprintStorage::GetUIString(id + std::to_string(tip), own) : own;
    };
    title->text = text("tip_title_");
    message->text = text("tip_msg_");
}

void SceneTransitionWidgetKit::FadeOut(Action<> onFinish) {
    Show();
    panel->alpha = 0;
    // Alpha covers a distance of 1, so the time is 1 / FadeSpeed: 1 s now, half a second at a
    // speed of 2.
    Tween::Alpha(object, 1, 1 / FadeSpeed, {}, onFinish);
}

void SceneTransitionWidgetKit::FadeIn(Action<> onFinish) {
    Show();
    panel->alpha = 1;
    Tween::Alpha(object, 0, 1 / FadeSpeed, {}, [SELF, onFinish] {
        // Hides before the callback, which may destroy this object.
        Hide();
        Call(onFinish);
    });
}
