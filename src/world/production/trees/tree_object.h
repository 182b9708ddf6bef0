#pragma once
#include "engine/object/date_time.h"
#include "world/objects/model_holder.h"
#include <array>

class ClipPlayer;
class TraitRoutineQ;

// A fruit tree in the scene. The template of its model uses the piece FruitTree in assets/templates. The fruit appears
// when it is due, in server time. Animations are queued: they wait for the model, and for earlier animations.
class TreeObject final : public ModelHolder {
public:
    void SetFruitInfo(std::string templateName) { fruitResName = std::move(templateName); }
    void SetSproutInfo(std::array<std::string, 3> templateNames); // the tree first grows through these stages
    void SetTreeState(bool wilted, DateTime fruitEndAt);          // shown by the next UpdateView
    void EnqueueTreeState(bool wilted, DateTime fruitEndAt);
    bool IsWilted() const { return isWilt; }
    void EnqueueUpdateView();
    void UpdateView();

    // These functions queue an animation. From its start until the next UpdateView, the tree can't be selected.
    void OnShakeTree();
    void OnStrikeTree(); // fells a wilted tree, which fades out after the last blow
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
    bool isSprout = false; // the tree's model is hidden until the sprout has grown
    std::string fruitResName;
    std::array<std::string, 3> sproutResNames;

    Ptr<SceneObject> treeFruit, treeNormal, treeWilt; // parts of the tree's model
    Ptr<ClipPlayer> treeAnim;
};
