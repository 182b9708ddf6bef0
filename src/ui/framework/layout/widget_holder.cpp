/*
 * Keeps locators by widget ID in `ui2Ds` and marks by kind in `ui3Ds`, and creates both on demand.
 * Show takes a locator from Locator, which spawns it on first use, and then sends it its data and
 * the object to attach to as messages. SpawnCue keeps at most one mark of a kind, so a caller can
 * ask for the same mark repeatedly.
 */
#include "ui/framework/layout/widget_holder.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "ui/framework/widget_manager.h"
#include "world/objects/identity.h"
#include "world/scene/attach_as_child.h"

COMPONENT(WidgetHolder, Component)

// ---- locators

Ptr<WidgetBase> WidgetHolderBase::Locator(const std::string& widgetID) {
    // Checked before the map is accessed, because `[]` would add an empty entry for any other ID.
    if (widgetID != AvatarLocator && widgetID != FriendLocator) return nullptr;
    auto& held = ui2Ds[widgetID];
    if (!held) held = WidgetManager::Instance().Spawn(widgetID);
    return held->Get<WidgetBase>();
}

Ptr<WidgetBase> WidgetHolderBase::Show(const std::string& widgetID) {
    auto locator = Locator(widgetID);
    if (!locator) return nullptr;
    if (widgetID == AvatarLocator) locator->object->Send("SetVisitorID", Get<Identity>()->ID().No);
    locator->object->Send("AttachTo", object);
    locator->Show();
    return locator;
}

// The visitor's ID is sent after the locator is attached and shown, while an AvatarLocator gets
// its ID before that.
Ptr<WidgetBase> WidgetHolderBase::Show(const std::string& widgetID, int64_t visitorID) {
    auto locator = Show(widgetID);
    if (locator && widgetID == FriendLocator) locator->object->Send("SetVisitorID", visitorID);
    return locator;
}

// ---- marks

WidgetHolderBase::Cue WidgetHolderBase::QuestCue(int kind, bool isQuestion) {
    return isQuestion ? Cue{kind, "_Question", "ICON_3D_QuestionMarkA01"}
                      : Cue{kind, "_Exclam", "ICON_3D_ExclamationMarkA01"};
}

Ptr<SceneObject> WidgetHolderBase::SpawnCue(const Cue& cue) {
    // The name tells the marks of one kind apart: if the quest mark is "_Exclam" and "_Question"
    // is asked for, the old mark is destroyed first. If the new one can't be spawned, that kind
    // has no mark.
    if (auto held = At(ui3Ds, cue.kind); held && held->name == cue.name) return held;
    DespawnCue(cue.kind);
    auto mark = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, cue.resource, object);
    if (!mark) return nullptr;
    mark->name = cue.name;
    mark->position = {0, cue.height, 0};
    auto follower = mark->GetOrAdd<AttachAsChild>();
    follower->targetOffset = mark->position;
    follower->SetTarget(object);
    return ui3Ds[cue.kind] = mark;
}

void WidgetHolderBase::DespawnCue(int kind) {
    DestroyNow(At(ui3Ds, kind));
    ui3Ds.erase(kind);
}

void WidgetHolderBase::SetAllActive(bool on) {
    for (auto& [id, widget] : ui2Ds)
        if (widget) widget->SetActive(on);
    for (auto& [kind, mark] : ui3Ds)
        if (mark) mark->SetActive(on);
}

// ---- WidgetHolder

void WidgetHolder::Hide(const std::string& widgetID) {
    // The entry is erased too, so the next Show spawns a new locator.
    WidgetManager::Instance().Destroy(GetUI2D(widgetID));
    ui2Ds.erase(widgetID);
}

Ptr<SceneObject> WidgetHolder::SpawnActionCue() {
    return SpawnCue({int(UI3D::ActionCue), "_ActionCue", "ICON_3D_ExclamationMarkA01"});
}

void WidgetHolder::OnDisable() {
    WidgetHolderBase::OnDisable();
    // The locators go first, so the next call finds only marks to hide.
    DestroyLocators();
    SetAllActive(false);
}

void WidgetHolder::DestroyLocators() {
    // The map is emptied before anything is destroyed, so a change to `ui2Ds` during the loop
    // can't disturb it. A second call, from OnDestroy after OnDisable, finds nothing left to do.
    for (auto& [id, widget] : std::exchange(ui2Ds, {}))
        if (widget) WidgetManager::Instance().Destroy(widget);
}
