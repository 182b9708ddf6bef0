#pragma once
#include "engine/object/component.h"
#include <utility>

// Base of what the guild's screens are made of. However much changes in a frame, it is filled once, and only while it is
// seen; also whenever it comes into view.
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
