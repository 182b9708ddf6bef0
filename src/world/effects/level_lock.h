#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"

// The padlock above a thing that the player can't use yet. It isn't a child of the thing, but is hidden and destroyed
// with it. A tap on the padlock counts as a tap on the thing.
//   GetOrAdd<LevelLock>()->ShowUntil(PermitActionType::Fishing, {.height = 5});
class LevelLock final : public Component {
public:
    struct Look {
        float height = 0; // above the thing's position
        bool big = false;
        float behind = 0;        // how far behind that position, seen from the south
        bool everywhere = false; // also shown in other players' towns, depending on the owner's level
    };

    // Shows the padlock in the player's own town until they reach the level that `permit` requires. Updates it after
    // level-ups, and when the player arrives in another town.
    void ShowUntil(Blueprint::PermitActionType permit, Look lockLook);
    void ShowUntilLevel(int level, Look lockLook);
    void ShowAlways(Look lockLook); // used for things in a room

    void UpdateLevelLock(); // shows or removes the padlock, and moves it to the thing's current position
    void DestroyLevelLock();
    Ptr<SceneObject> Icon() const { return levLock; } // null: the thing isn't locked

    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override { DestroyLevelLock(); }

private:
    Look look;
    int unlockLevel = 0;
    bool always = false;
    Ptr<SceneObject> levLock;
};
