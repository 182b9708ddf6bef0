#pragma once
#include "core/game/manager_base.h"
#include "foundation/log/not_built.h"

class TreeData;

// The fruit trees of the town on screen. What takes a model is given only those of the area on screen.
class TreeManager final : public ManagerBase<TreeManager> { // TODO their controllers and objects
public:
    void Show(Ref<TreeData>) { NotBuilt("a tree"); }
    void Plant(Ref<TreeData>) { NotBuilt("a sprouting tree"); }
    void Move(Ref<TreeData>) { NotBuilt("moving a tree"); }
    void ChangeTreeState(Ref<TreeData>) { NotBuilt("a tree's fruit"); }
    void Despawn(int64_t /*treeNo*/) {}
    void InitAllTreeState() {} // whether the player may help, and each tree's cue for it
};
