#pragma once
#include "engine/tween/tween_player.h"
#include "engine/ui/element.h"

struct AssetArgs;

// The box that opens over the town: what was in it flies to the HUD. UIStateTreasureBox spawns it, and ends with it.
class TreasureBox final : public Component {
public:
    static constexpr char Id[] = "TreasureBox";
    void SetRewards(Ref<AssetArgs> found, int32_t treasureBoxRef); // before its first frame

    void Start() override;
    void OnDestroy() override; // what has not flown yet is the player's all the same

private:
    Routine Play();
    Routine Open();
    void HandOver(Vec2 origin);

    Ref<AssetArgs> rewards; // null when they have been handed over
    Child<SpriteView> icon{"Icon"};
    Child<PositionTween> hop{"Icon"};
    Child<SceneObject> startPos{"StartPos"};
};
