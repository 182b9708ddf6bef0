/*
 * Enters a new work state at each drag start and passes the drag to the UIManager. The drag has
 * ended once that state takes no more targets.
 */
#include "ui/states/working/work_drag.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/working/work_state_base.h"

void WorkDrag::DragStart() {
    auto begun = NewWork();
    work = begun;
    UIManager::Instance().ChangeState(begun);
    UIManager::Instance().ItemDragStart();
}

void WorkDrag::DragMove(Ptr<SceneObject> handle) { UIManager::Instance().ItemDragMove(handle); }

void WorkDrag::DragRelease(Ptr<SceneObject>) { UIManager::Instance().ItemDragRelease(); }

bool WorkDrag::HasEnded() const { return !work || !work->CanAddTargets(); }
