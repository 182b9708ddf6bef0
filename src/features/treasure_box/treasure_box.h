#pragma once
#include "engine/tween/tween_player.h"
#include "engine/ui/element.h"

struct AssetArgs;

// A treasure box that opens in front of the town. Its contents fly to the HUD. UIStateTreasureBox spawns it. When the
// box is finished, it ends that state.
class TreasureBox final : public Component {
public:
    static constexpr char Id[] = "TreasureBox";
    void SetRewards(Ref<AssetArgs> found, int32_t treasureBoxRef); // call this before the first frame

    void Start() override;
    void OnDestroy() override; // hands over the rewards if they haven't been shown yet

private:
    Routine Play();
    Routine Open();
    void AcquireRewards(Vec2 origin);

    Ref<AssetArgs> rewards; // null once they have been handed over
    Child<SpriteView> icon{"Icon"};
    Child<PositionTween> hop{"Icon"};
    Child<SceneObject> startPos{"StartPos"};
};
