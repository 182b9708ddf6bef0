/*
 * Runs one cover from closing to opening and keeps the UI state, the sound and WidgetManager's
 * sceneFXState in step with it. FadeOut stores the mode, which decides between curtain and
 * picture, and FadeIn reads it again to open the same one. The effect state is Play while a fade
 * runs. FadeOut sets Finish itself, whereas after FadeIn it comes from OnDestroy.
 */
#include "ui/framework/overlays/ui_scene_transition.h"
#include "core/audio/sound_manager.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/object/scene.h"
#include "jobs/session/scene_helper.h"
#include "ui/framework/overlays/scene_transition_engine.h"
#include "ui/framework/overlays/scene_transition_widget_kit.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/ui_state_transition.h"
#include "world/environment/sky_manager.h"

COMPONENT(UISceneTransition, Component)

static void SetFXState(SceneFXState state) { WidgetManager::Instance().sceneFXState = state; }

void UISceneTransition::Awake() {
    Component::Awake();
    // Without this the cover would disappear with the old scene, in the middle of the change.
    Scene::KeepThroughLoads(object);
}

// Reports the end of the fade even if it was cut short, because jobs wait for it.
void UISceneTransition::OnDestroy() {
    Component::OnDestroy();
    SetFXState(SceneFXState::Finish);
}

bool UISceneTransition::IsVisible() {
    auto transition = SceneHelper::FindSceneTransition();
    // No transition object means that nothing covers the screen.
    return transition && transition->covers;
}

bool UISceneTransition::NeedsFadeIn() {
    auto transition = SceneHelper::FindSceneTransition();
    return transition && transition->needsFadeIn;
}

bool UISceneTransition::UsesCurtain() const {
    using enum SceneTransitionMode;
    return currentTransition == Wait_EnterBuilding || currentTransition == Wait_LeaveBuilding;
}

void UISceneTransition::Show() {
    // The mode isn't changed here. If it is still None, FadeIn opens the picture, which is the one
    // shown.
    widgetKitTransition->Show();
    covers = true;
    needsFadeIn = true;
}

void UISceneTransition::FadeOut(SceneTransitionMode mode) {
    UIManager::Instance().ChangeState(New<UIStateTransitionPre>());
    SoundManager::Instance().StopAmbience();
    SetFXState(SceneFXState::Play);
    // Has to be set before UsesCurtain is called below.
    currentTransition = mode;
    needsFadeIn = true;
    Action<> onFinish = [SELF] {
        UIManager::Instance().ChangeState(New<UIStateTransition>());
        SetFXState(SceneFXState::Finish);
        covers = true;
    };
    // The name of the mode is also the ID of the curtain's message, so renaming an enum value
    // changes which text is looked up.
    if (UsesCurtain())
        engineTransition->FadeOut(StringUtil::GetUIString(Name(mode)), onFinish);
    else
        widgetKitTransition->FadeOut(onFinish);
}

void UISceneTransition::FadeIn(Action<> onFinishedFadeIn) {
    // Cleared before the opening starts, so IsVisible is already false while the cover is still
    // partly seen.
    covers = false;
    UIManager::Instance().ChangeState(New<UIStateTransitionPost>());
    SkyManager::Instance().UpdateSky();
    SoundManager::Instance().PlayBgmAndAmbienceSound();
    SetFXState(SceneFXState::Play);
    Action<> onFinish = [SELF, onFinishedFadeIn] {
        // If the callback fails, the UI would stay in the transition state, so it goes back to the
        // basic one. The cover is destroyed in either case.
        if (!Guard("FadeIn", [&] { Call(onFinishedFadeIn); })) UIManager::Instance().ChangeToBasicState();
        Destroy(object);
    };
    if (UsesCurtain())
        engineTransition->FadeIn(onFinish);
    else
        widgetKitTransition->FadeIn(onFinish);
    needsFadeIn = false; // set last: if something above throws, the cover is still closed
}
