#pragma once
#include "world/creatures/creature_object.h"
#include "world/objects/object_controller.h"

// Controls one creature, such as a worker or a bird, from CreatureManager::New to CreatureManager::Destroy.
//   worker->Spawn(-1, "lemur01", "lemur", /*isOutdoor=*/true, pos);   worker->SetAnimWalk("jump_walk01", 2);
class CreatureController final : public ObjectController {
public:
    explicit CreatureController(int64_t id) : ObjectController({IdentifierType::Creature, id}) {}
    Ptr<CreatureObject> Object; // null until the creature is spawned, or if its template is missing

    void Spawn(int bundleNumber, const std::string& resName, const std::string& animSetName, bool isOutdoor, Vec2 pos);
    // Spawns the creature at a point above the ground, where it stays.
    void SpawnNonPhysics(int bundleNumber, const std::string& resName, const std::string& animSetName, bool isOutdoor,
        Ptr<SceneObject> attachPoint, bool attachAsChild);
    void Despawn();
    void ResetPhysics() override; // hides the creature if it is outdoors and the player indoors, or vice versa
    Ptr<SceneObject> GetSceneObject() const override { return Object ? Object->object : nullptr; }

    // Call these only for spawned creatures. CreatureObject explains what they do.
    void SetAnimIdle(std::string clipName, bool autoIdle) { Object->SetAnimIdle(std::move(clipName), autoIdle); }
    void SetAnimExtraIdle(std::string clipName) { Object->SetAnimExtraIdle(std::move(clipName)); }
    void SetAnimWalk(std::string clipName, float walkSpeed) { Object->SetAnimWalk(std::move(clipName), walkSpeed); }
    void SetAnimRun(std::string clipName, float runSpeed, float runThreshold, float walkThreshold) {
        Object->SetAnimRun(std::move(clipName), runSpeed, runThreshold, walkThreshold);
    }
    float PlayAnimation(const std::string& clipName) { return Object->PlayAnimation(clipName); }
    void MoveTo(Vec2 pos, Action<> stopHandler) { Object->MoveTo(pos, std::move(stopHandler)); }
    void StopMove() { Object->StopMove(); }
    bool IsStopState() const { return Object->IsStopState(); }
    void SetHeight(float height) { Object->SetHeight(height); }
    void ChangeState(Ref<CreatureState> state) { Object->ChangeState(std::move(state)); }
    void ChangeState(Routine routine, int tag) { Object->ChangeState(std::move(routine), tag); }

private:
    bool CreateObject(int bundleNumber, const std::string& resName, const std::string& animSetName, bool isOutdoor);
    void PlaceAtPoint(const SceneObject& point);

    Ptr<SceneObject> perch; // the object that the creature is attached to, or null
};
