#pragma once
#include "core/resources/poolable_component.h"
#include "foundation/go_action.h"
#include "protocol/record.h"
#include <map>

// Runs actions at given server times. If the object is inactive at that time, they run once it is active again.
class TraitTimeTrigger : public PoolableComponent {
public:
    void Run(DateTime when, Ref<GOAction<>> action);
    void StopAll();
    DateTime GetEarlestTime() const { return slots.empty() ? DateTime() : slots.begin()->first; }

    void OnEnable() override;
    void OnFreePool() override { StopAll(); }

private:
    Routine RunDueActions();
    std::multimap<DateTime, Ref<GOAction<>>> slots;
    Ptr<Running> waiting;
};
