#pragma once
#include "engine/rx/value.h"
#include "engine/ui/element.h"
#include "ui/framework/landing_place.h"
#include "ui/framework/popups/popup_base_type1.h"

// Shows the player's score, rank and gems in the lemur game, and the time left. A gem only counts here once its icon
// has landed.
class LemurGameMyScoreWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "LemurGame MyScore Widget";
    Ptr<SceneObject> GetEffectTarget(int gemRefID) const;
    void UpdateScore();
    void UpdateRank();

protected:
    void OnSetupView() override;
    void OnUpdateState() override;

private:
    void SetUpCounter(int gemRefID, const Value<int32_t>& quantity, Stream<Unit> landings);

    Child<TextLabel> scoreLabel{"DRT/score/value"}, rankLabel{"DRT/score/crown/rank"}, time{"DRT/time/label"};
    Child<SpriteView> rankIcon{"DRT/score/crown"};
    Child<SceneObject> gems{"DRT/gems/grid"};
};

// Where flying gems land: each kind has its own counter.
class GemsPlace final : public LandingPlace {
public:
    Ptr<SceneObject> PlaceFor(int gemRefID) override;
};
