#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"
#include "engine/ui/controls.h"
#include "engine/ui/element.h"

// One plot of the little game on the download screen: corn grows, a wild pig comes to eat it, the player taps the pig away
// and the ripe corn into the basket. How its pictures sway, chew and fade out stands in the template.
class MinigameFarmSlot final : public Component {
public:
    static constexpr int SCORE_FRAM = 50, SCORE_WILD_PIG = 20;
    NESTED_ENUM(FarmState, Empty, Seed, Sprout00, Sprout01, Corn)

    int index = 0;
    FarmState currentFarmState = FarmState::Empty;

    // Taps on the pig and on the corn, with the object of this plot.
    void UpdateDelegateSlot(int index, Action<Ptr<SceneObject>> onClickWildPig, Action<Ptr<SceneObject>> onClickFarm);
    bool ClickPigAction(); // false: the tap does not count; likewise below
    bool ClickFarmAction();

    void SetWildPig(bool isPig); // lets it come or go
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
    void StartIdle();
    void StopIdle();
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
    int wildPigGauge = 0;    // seconds of growth since the last pig
    int randomFarmGauge = 1; // seconds until something is planted
    bool isWPClickAble = false;
    int shakeTweenID = 0;
};
