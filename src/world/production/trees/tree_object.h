#pragma once
#include "engine/object/date_time.h"
#include "world/objects/model_holder.h"
#include <array>

class ClipPlayer;
class TraitRoutineQ;

// A fruit tree in the scene; its model is made of the piece FruitTree. It shows its fruit by the server's clock. All that
// it plays waits for the model, and for what was asked before.
class TreeObject final : public ModelHolder {
public:
    void SetFruitInfo(std::string templateName) { fruitResName = std::move(templateName); }
    void SetSproutInfo(std::array<std::string, 3> templateNames); // it grows through these when its model comes
    void SetTreeState(bool wilted, DateTime fruitEndAt);          // shown by the next UpdateView
    void EnqueueTreeState(bool wilted, DateTime fruitEndAt);
    bool IsWilted() const { return isWilt; }
    void EnqueueUpdateView();
    void UpdateView();

    // From each of these on it can't be touched, until the next UpdateView.
    void OnShakeTree();
    void OnStrikeTree(); // a dead one, which has faded away when the axe rests
    void OnWiltTree();
    void OnReviveTree();

    void Enqueue(Routine routine);

    void Awake() override;
    Vec3 GetTargetLookAtPosition() override { return object->WorldPosition() + Vec3{0, 1, 0}; }

private:
    void OnModelLoaded() override;
    void OnFreeResource() override;
    void EnableCollider();
    void DisableCollider();
    Ptr<SceneObject> SpawnPart(const std::string& templateName, Vec3 position = {});

    Routine BecomeTree();
    Routine ShakeTree();
    Routine StrikeTree();
    Routine ChangeLook(bool toWilted);

    Ptr<TraitRoutineQ> routineQ;
    bool isWilt = false;
    DateTime fruitGrowAt;
    bool isSprout = false; // its model is hidden until it has grown
    std::string fruitResName;
    std::array<std::string, 3> sproutResNames;

    Ptr<SceneObject> treeFruit, treeNormal, treeWilt; // of its model
    Ptr<ClipPlayer> treeAnim;
};
