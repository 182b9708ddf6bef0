/*
 * Applies fruit tree changes to the data first and then to the scene, and marks the HUD badges for
 * an update. The scene step works from the models, so it relies on the data step having handled
 * the same list before. Trees are matched by number in both steps.
 */
#include "jobs/production/tree_jobs.h"
#include "jobs/changes/town_notice.h"
#include "jobs/town/town_bag_jobs.h"
#include "protocol/farm.h"
#include "state/data_manager.h"
#include "state/production/tree_data.h"
#include "ui/framework/hud_changes.h"
#include "world/production/trees/tree_manager.h"

namespace Jobs {
void ApplyTree() {
    TreeManager::Instance().ShowAll(DataManager::Instance().Trees);
    TreeManager::Instance().InitAllTreeState();
}

Routine ApplyTreeChange(List<Ref<Orvo::TreeChangeBase>> changes) {
    UpdateTreeData(changes);
    ApplyTree(changes);
    HUDChanges->badges = true;
    co_return;
}
CHANGE_JOB(TreeChangeBase, ApplyTreeChange)
TOWN_NOTICE(TreeChangeNoti, TreeChangeList)

void UpdateTreeData(List<Ref<Orvo::TreeChangeBase>> changes) {
    auto& data = DataManager::Instance();
    for (auto& change : changes) {
        if (auto add = change->TreeChangeAdd) {
            SetTreeData({add->NewTree});
        } else if (auto move = change->TreeChangeMove) {
            if (auto tree = At(data.Trees, move->TreeNo)) tree->SetGridPos(move->Pos);
        } else if (auto state = change->TreeChangeState) {
            auto tree = At(data.Trees, state->TreeNo);
            // Skips only this change; the rest of the list is still applied.
            if (!tree) continue;
            tree->SetTreeState(state->State, state->FruitAt, state->RemainCount, state->HelperInfo);
        } else if (auto remove = change->TreeChangeRemove)
            data.Trees.erase(remove->TreeNo);
    }
}

void ApplyTree(List<Ref<Orvo::TreeChangeBase>> changes) {
    auto& trees = TreeManager::Instance();
    auto& models = DataManager::Instance().Trees;
    for (auto& change : changes) {
        if (auto add = change->TreeChangeAdd) {
            // The model is looked up by number because the scene works with the tree data and not
            // with the server's record.
            trees.Plant(At(models, add->NewTree->TreeNo));
        } else if (auto move = change->TreeChangeMove) {
            if (auto tree = At(models, move->TreeNo)) trees.Move(tree);
        } else if (auto state = change->TreeChangeState) {
            // A tree in another area has no controller, and its new state is then only in the
            // data.
            if (auto ctrl = trees.Ctrls.GetOrNull(state->TreeNo)) ctrl->ChangeTreeState();
            trees.InitAllTreeState();
        } else if (auto remove = change->TreeChangeRemove) {
            trees.Despawn(remove->TreeNo);
            trees.InitAllTreeState();
        }
    }
}
}
