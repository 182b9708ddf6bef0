#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"
#include "engine/ui/controls.h"
#include "engine/ui/element.h"

// One plot of the little game on the download screen: corn grows, a wild pig comes to eat it, the player taps the pig away
// and the ripe corn into the basket.
class MinigameFarmSlot final : public Component {
public:
    static constexpr int SCORE_FRAM = 50, SCORE_WILD_PIG = 20;
    NESTED_ENUM(FarmState, Empty, Seed, Sprout00, Sprout01, Corn)

    // Taps on the pig and on the corn, with the object of this plot.
    void UpdateDelegateSlot(int index, Action<Ptr<SceneObject>> onClickWildPig, Action<Ptr<SceneObject>> onClickFarm);
    bool ClickPigAction(); // false: the tap does not count; likewise below
    bool ClickFarmAction();
    void Start() override;

    int index = 0;
    FarmState currentFarmState = FarmState::Empty;

private:
    Routine Grow();
    bool IsPigThere() const { return wildPig->object->ActiveSelf(); }
    Ptr<Element> GetUISprout(FarmState state) const; // null: the plot is empty
    void SetFarmImage(FarmState state);
    void Idle(Ptr<Element> crop);
    void FadeInWildPig();
    void FadeOutWildPig();
    void ShowScore(int points);
    void Flash(Ptr<SpriteLoop> effect);

    Child<TextLabel> scoreLabel{"Child/Score"};
    Child<SpriteView> wildPig{"Child/Pig"};
    Child<SpriteView> uiSeed{"Child/Farm/Seed"}, uiSprout00{"Child/Farm/Sprout00"}, uiSprout01{"Child/Farm/Sprout01"},
        uiCorn{"Child/Farm/Corn"};
    Child<SpriteLoop> cornFung{"Child/CornFung"}, pigFung{"Child/PigFung"};
    Child<TouchEvents> pigTouch{"Child/Pig"}, cornTouch{"Child/Farm/Corn"};

    int framGauge = 0;       // seconds of growth
    int wildPigGauge = 0;    // seconds of growth since the last pig
    int randomFarmGauge = 1; // seconds until something is planted
    bool isWPClickAble = false;
};
