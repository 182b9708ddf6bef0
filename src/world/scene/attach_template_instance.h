#pragma once
#include "core/assets/bundle_type.h"
#include "engine/object/component.h"

// Makes a template below its object, once in its life.
class AttachTemplateInstance final : public Component {
public:
    NESTED_ENUM(SpawnEvent, WhenStarted, WhenEnabled) // the second only within a town

    E_BUNDLE_TYPE bundleType = E_BUNDLE_TYPE::World;
    int bundleNumber = -1;
    std::string templateName;
    bool reparentChildren = false; // only the template's children come here, the last one first
    bool asyncLoading = false;
    SpawnEvent when = SpawnEvent::WhenStarted;
    std::string attachIf; // a condition on the game's blackboard; empty: always

    void Spawn(); // while the condition is false it does nothing, and may be asked again

    void OnEnable() override;
    void Start() override;
    void OnDestroy() override { CancelLoading(); }

private:
    void Attach(Ptr<SceneObject> instance);
    void CancelLoading();

    bool isSpawned = false;
    int64_t asyncOpID = 0; // 0: none is on its way
};
