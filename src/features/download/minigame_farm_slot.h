#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"
#include "engine/ui/controls.h"
#include "engine/ui/element.h"

// One plot of the mini game on the download screen. Corn grows, and a wild pig comes to eat it. The player taps the pig
// to chase it away, and the ripe corn to harvest it. The template defines how the images sway, chew and fade out.
class MinigameFarmSlot final : public Component {
public:
    static constexpr int SCORE_FRAM = 50, SCORE_WILD_PIG = 20;
    NESTED_ENUM(FarmState, Empty, Seed, Sprout00, Sprout01, Corn)

    int index = 0;
    FarmState currentFarmState = FarmState::Empty;

    // Sets the handlers for taps on the pig and on the corn. They get the object of this plot.
    void UpdateDelegateSlot(int index, Action<Ptr<SceneObject>> onClickWildPig, Action<Ptr<SceneObject>> onClickFarm);
    bool ClickPigAction(); // false: the tap doesn't count; the same applies to ClickFarmAction
    bool ClickFarmAction();

    void SetWildPig(bool isPig); // makes the pig appear or disappear
    void FadeOutWildPigFinish();
    void InitFarmGuage();
    void InitWildPigGauge() { wildPigGauge = 0; }
    Ptr<Element> GetUISprout(FarmState state) const; // null: the plot is empty

    void Start() override;

private:
    Routine Grow();
    void CountGuage();
    void SetFarmImage(FarmState state);
    void FadeIn(Ptr<Element> crop);
    void FadeOut(Ptr<Element> crop);
    void StartCropAnimation();
    void StopCropAnimation();
    bool IsPigThere() const { return wildPig->object->ActiveSelf(); }
    void FadeInWildPig();
    void FadeOutWildPig();
    void ScoreAnimation(int points);

    Child<TextLabel> scoreLabel{"Child/Score"};
    Child<Element> wildPig{"Child/Pig"};
    Child<Element> uiSeed{"Child/Farm/Seed"}, uiSprout00{"Child/Farm/Sprout00"}, uiSprout01{"Child/Farm/Sprout01"},
        uiCorn{"Child/Farm/Corn"};
    Child<SpriteLoop> cornFung{"Child/Farm/Corn/CornFung"}, pigFung{"Child/PigFung"};

    int framGauge = 0;       // seconds of growth
    int wildPigGauge = 0;    // seconds of growth since the last pig or harvest
    int randomFarmGauge = 1; // seconds until something is planted
    bool isWPClickAble = false;
    int shakeTweenID = 0;
};
