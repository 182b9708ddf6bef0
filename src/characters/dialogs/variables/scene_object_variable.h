#pragma once
#include "engine/object/scene_object.h"
#include "scripting/variables/blackboard_variable_base.h"

// A thing of the scene, as scripts see it. It is the null value once the thing is gone.
class SceneObjectVariable final : public BlackboardVariableBase {
public:
    explicit SceneObjectVariable(Ptr<SceneObject> object)
        : BlackboardVariableBase(BComplexType::SceneObject), sceneObject(object) {}
    Ptr<SceneObject> GetSceneObject() const { return sceneObject; }
    Result GetValue() override { return sceneObject ? Result(this) : Null(); }
    Result GetProperty(std::string property) override; // Pos, Forward

private:
    const Ptr<SceneObject> sceneObject;
};
