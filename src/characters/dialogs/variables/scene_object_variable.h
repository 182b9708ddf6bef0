#pragma once
#include "engine/object/scene_object.h"
#include "scripting/variables/blackboard_variable_base.h"

// A thing of the scene, as scripts see it.
class SceneObjectVariable final : public BlackboardVariableBase { // TODO its properties and methods
public:
    explicit SceneObjectVariable(Ptr<SceneObject> object)
        : BlackboardVariableBase(BComplexType::SceneObject), sceneObject(object) {}
    Ptr<SceneObject> GetSceneObject() const { return sceneObject; }

private:
    const Ptr<SceneObject> sceneObject;
};
