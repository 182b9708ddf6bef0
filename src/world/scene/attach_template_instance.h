#pragma once
#include "core/assets/bundle_type.h"
#include "engine/object/component.h"

// Creates an instance of a template as a child of its object, once.
class AttachTemplateInstance final : public Component {
public:
    NESTED_ENUM(SpawnEvent, WhenStarted, WhenEnabled) // WhenEnabled: only in a town

    E_BUNDLE_TYPE bundleType = E_BUNDLE_TYPE::World;
    int bundleNumber = -1;
    std::string templateName;
    bool reparentChildren = false; // attaches only the template's children, in reverse order
    bool asyncLoading = false;
    SpawnEvent when = SpawnEvent::WhenStarted;
    std::string attachIf; // a condition on the game's blackboard; empty: always true

    void Spawn(); // does nothing while the condition is false; in that case, call this again later

    void OnEnable() override;
    void Start() override;
    void OnDestroy() override { CancelLoading(); }

private:
    void Attach(Ptr<SceneObject> instance);
    void CancelLoading();

    bool isSpawned = false;
    int64_t asyncOpID = 0; // 0: no load is running
};
