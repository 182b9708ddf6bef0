#pragma once
#include "engine/object/component.h"
#include <utility>

// Base of the views in the guild's screens. It refreshes when it becomes visible and after changes, but at most once
// per frame, and only while it is visible.
class GuildPanel : public Component {
public:
    void UpdateView() { isDirty = true; }
    void OnEnable() override { isDirty = true; }
    void Update() override {
        if (std::exchange(isDirty, false)) Refresh();
    }

protected:
    virtual void Refresh() = 0;

private:
    bool isDirty = true;
};
