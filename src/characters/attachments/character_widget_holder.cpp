#include "characters/attachments/character_widget_holder.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/object/template.h"
#include "foundation/log/not_built.h"
#include "ui/framework/widget_manager.h"
#include "world/objects/identity.h"
#include "world/scene/attach_as_child.h"

COMPONENT(CharacterWidgetHolder, Component)

// ---- locators

Ptr<WidgetBase> CharacterWidgetHolder::Locator(const std::string& widgetID) {
    if (widgetID != AvatarLocator && widgetID != FriendLocator) return nullptr;
    if (!LoadTemplate(widgetID)) { // TODO both locators
        NotBuilt(widgetID);
        return nullptr;
    }
    auto& held = ui2Ds[widgetID];
    if (!held) held = WidgetManager::Instance().Spawn(widgetID);
    return held->Get<WidgetBase>();
}

Ptr<WidgetBase> CharacterWidgetHolder::Show(const std::string& widgetID) {
    auto locator = Locator(widgetID);
    if (!locator) return nullptr;
    if (widgetID == AvatarLocator) locator->object->Send("SetVisitorID", Get<Identity>()->ID().No);
    locator->object->Send("AttachTo", object);
    locator->Show();
    return locator;
}

Ptr<WidgetBase> CharacterWidgetHolder::Show(const std::string& widgetID, int64_t visitorID) {
    auto locator = Show(widgetID);
    if (locator && widgetID == FriendLocator) locator->object->Send("SetVisitorID", visitorID);
    return locator;
}

void CharacterWidgetHolder::Hide(const std::string& widgetID) {
    if (auto held = At(ui2Ds, widgetID)) held->Get<WidgetBase>()->Hide();
    ui2Ds.erase(widgetID);
}

void CharacterWidgetHolder::Despawn(const std::string& widgetID) {
    DestroyNow(At(ui2Ds, widgetID));
    ui2Ds.erase(widgetID);
}

// ---- marks

Ptr<SceneObject> CharacterWidgetHolder::SpawnActionCue() {
    return SpawnCue(CharacterUI3D::ActionCue, "_ActionCue", "Action Cue");
}

Ptr<SceneObject> CharacterWidgetHolder::SpawnQuestCue(bool isQuestion) {
    return isQuestion ? SpawnCue(CharacterUI3D::QuestCue, "_Question", "ICON_3D_QuestionMarkA01")
                      : SpawnCue(CharacterUI3D::QuestCue, "_Exclam", "ICON_3D_ExclamationMarkA01");
}

Ptr<SceneObject> CharacterWidgetHolder::SpawnRewardCue(bool isCoin) {
    return isCoin ? SpawnCue(CharacterUI3D::RewardCue, "_RewardCoin", "ICON_3D_Coin")
                  : SpawnCue(CharacterUI3D::RewardCue, "_RewardExp", "ICON_3D_Star");
}

Ptr<SceneObject> CharacterWidgetHolder::SpawnOther3DObject(const std::string& name, const std::string& resource) {
    return SpawnCue(CharacterUI3D::Other, name, resource);
}

Ptr<SceneObject> CharacterWidgetHolder::SpawnCue(
    CharacterUI3D kind, const std::string& name, const std::string& resource) {
    if (auto held = GetUI3D(kind); held && held->name == name) return held;
    Despawn(kind);
    auto cue = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, resource, object);
    if (!cue) return nullptr;
    cue->name = name;
    cue->position = {0, kind == CharacterUI3D::RewardCue ? 2.4f : 2.1f, 0};
    auto follower = cue->GetOrAdd<AttachAsChild>();
    follower->targetOffset = cue->position;
    follower->SetTarget(object);
    return ui3Ds[kind] = cue;
}

void CharacterWidgetHolder::Despawn(CharacterUI3D kind) {
    DestroyNow(GetUI3D(kind));
    ui3Ds.erase(kind);
}

// ---- all

void CharacterWidgetHolder::DestroyAll() {
    for (auto& [id, widget] : std::exchange(ui2Ds, {})) DestroyNow(widget);
    for (auto& [kind, cue] : std::exchange(ui3Ds, {})) Destroy(cue);
}

void CharacterWidgetHolder::SetAllActive(bool on) {
    for (auto& [id, widget] : ui2Ds)
        if (widget) widget->SetActive(on);
    for (auto& [kind, cue] : ui3Ds)
        if (cue) cue->SetActive(on);
}
