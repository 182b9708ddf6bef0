#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"

// The padlock above a thing that the player can't use yet. It floats among the scene's marks, is hidden with its thing and
// goes with it. A tap on it is one on the thing.
//   GetOrAdd<LevelLock>()->ShowUntil(PermitActionType::Fishing, {.height = 5});
class LevelLock final : public Component {
public:
    struct Look {
        float height = 0; // above the thing's place
        bool big = false;
        float behind = 0;        // that place, as seen from the south
        bool everywhere = false; // also in others' towns, by the level of their owners
    };

    // In the player's own town, while the level is below that of the permit. It follows level-ups and changes of town.
    void ShowUntil(Blueprint::PermitActionType permit, Look lockLook);
    void ShowUntilLevel(int level, Look lockLook);
    void ShowAlways(Look lockLook); // of a thing in a room

    void UpdateLevelLock(); // also moves it to where the thing is now
    void DestroyLevelLock();
    Ptr<SceneObject> Icon() const { return levLock; } // null: it is not locked

    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override { DestroyLevelLock(); }

private:
    Look look;
    int openLevel = 0;
    bool always = false;
    Ptr<SceneObject> levLock;
};
