#pragma once
#include "foundation/math/grid_pos.h"
#include "protocol/names.h"

// A fruit tree. It bears fruit a few times, and then wilts.
class TreeData final : public Obj {
public:
    NESTED_ENUM(TreeState, Growing, HasFruit, Dead)

    int32_t ID = 0;
    Ref<Blueprint::Tree> TreeRef;
    int32_t TownRefID = 0;
    ::GridPos GridPos;
    DateTime FruitAt;
    int16_t RemainCount = 0;              // how many harvests are left
    Ref<Orvo::AvatarBaseInfo> HelperInfo; // who has watered the tree; may be null

    void Set(int32_t treeNo, int32_t treeRefId, int32_t townRefID);
    void SetGridPos(Ref<Orvo::GrPos> pos);
    void SetTreeState(
        Orvo::TreeState state, DateTime fruitAt, int16_t remainCount, Ref<Orvo::AvatarBaseInfo> helperInfo);

    TreeState State() const;
    bool IsWilted() const { return wilted; }
    int64_t HelperID() const; // 0: nobody

private:
    bool wilted = false;
};
