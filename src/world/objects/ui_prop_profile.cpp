#include "world/objects/ui_prop_profile.h"
#include "core/events/world_event_manager.h"
#include "engine/object/component_type.h"
#include "engine/render/mesh_renderer.h"
#include "protocol/avatar.h"
#include "state/data_manager.h"
#include "ui/framework/pictures/head_pictures.h"
#include "ui/states/manager/ui_manager.h"
#include "world/effects/floating_pictures.h"

COMPONENT(UIPropProfile, Component, (profile))

void UIPropProfile::Awake() {
    ViewIsDirty.AsStream().OnlyTrue().OncePerFrame().Subscribe(this, [this](bool) { UpdateView(); });
    UIManager::Instance().State.Subscribe(this, [this](UIState) { ViewIsDirty = true; });
    WorldEventManager::Instance().OnScenePrepareAsObservable().Subscribe(this, [this](auto&) { ViewIsDirty = true; });
}

void UIPropProfile::SetData(Ref<Orvo::AvatarBaseInfo> who, Ptr<SceneObject> followed, float height, bool outdoor,
    float width, bool isWait, bool isDoing) {
    helper = who;
    target = followed;
    isOutdoor = outdoor;
    EngineUtil::SetHead(profile, who->AvatarID, who->Head);
    drt->position = {width, height, 0};
    doneMark->SetActive(isWait);
    doingMark->SetActive(isDoing);
    ViewIsDirty = true;
}

void UIPropProfile::UpdateView() {
    ViewIsDirty = false;
    bool onThisSide = DataManager::Instance().IsOutdoor() == isOutdoor;
    bool fromAbove = UIManager::Instance().State.Get() == UIState::BirdsEyeView;
    Get<UIPropTweenShowHide>()->UpdateVisibility(onThisSide && !fromAbove);
}

void UIPropProfile::AfterUpdate() {
    if (drt->ActiveSelf() && target) object->position = target->WorldPosition();
}

void UIPropProfile::OnClick() { UIManager::Instance().ShowAvatarInfo(helper->AvatarID); }
