/*
 * Fills the score, the rank and four gem counters once at setup, then refreshes each of them when
 * a gem's landing effect fires. The game data may change earlier than that, so the values are
 * sampled by the landing streams to hold the display back. GemsPlace gives a flying gem its target
 * by asking the score widget for the effect object of that gem's counter.
 */
#include "features/lemur_game/lemur_game_my_score_widget.h"
#include "core/game/server_clock.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/ui/sparkle_view.h"
#include "protocol/dweller.h"
#include "protocol/table.h"
#include "state/data_manager.h"
#include "state/games/lemur_game_data.h"
#include "state/town/town_data.h"
#include "ui/framework/gui_util.h"
#include <cmath>

COMPONENT(LemurGameMyScoreWidget, PopupBaseType1)
COMPONENT(GemsPlace, Component)

static LemurGameData& ScoredGame() { return *DataManager::Instance().Town->LemurGame; }

Ptr<SceneObject> LemurGameMyScoreWidget::GetEffectTarget(int gemRefID) const {
    return gems->Find(std::to_string(gemRefID) + "/fx");
}

Ptr<SceneObject> GemsPlace::PlaceFor(int gemRefID) { return Get<LemurGameMyScoreWidget>()->GetEffectTarget(gemRefID); }

void LemurGameMyScoreWidget::OnSetupView() {
    auto& game = ScoredGame();
    UpdateScore();
    UpdateRank();
    // The sampled number is ignored, because UpdateScore reads the current score itself. The
    // stream only says when to do so.
    game.MyScore.AsStream().Sample(game.AnyGemFxFire()).Subscribe(this, [this](int32_t) { UpdateScore(); });
    game.MyRank.AsStream().Sample(game.AnyGemFxFire()).Subscribe(this, [this](int32_t) { UpdateRank(); });
    SetUpCounter(1, game.MyGem1Qty, game.MyGem1FxFire.AsStream());
    SetUpCounter(2, game.MyGem2Qty, game.MyGem2FxFire.AsStream());
    SetUpCounter(3, game.MyGem3Qty, game.MyGem3FxFire.AsStream());
    SetUpCounter(4, game.MyGem4Qty, game.MyGem4FxFire.AsStream());
}

// The gem needs a row in the LemurGem table and a child of the grid named after its ID, such as
// "3".
void LemurGameMyScoreWidget::SetUpCounter(int gemRefID, const Value<int32_t>& quantity, Stream<Unit> landings) {
    auto row = Row<Blueprint::LemurGem>(gemRefID);
    auto counter = gems->Find(std::to_string(gemRefID));
    counter->Find("icon")->Get<TextureView>()->texture = ResourceHelper::GetItemIconTextureByName(row->Name);
    counter->Find("score")->Get<TextLabel>()->text = ToNumberString(row->HitScore);

    auto showCount = [label = counter->Find("qty")->Get<TextLabel>()](
                         int32_t count) { label->text = count > 0 ? ToNumberString(count) : "-"; };
    // Shows the present count at once, since the subscription below waits for a landing.
    showCount(quantity);
    quantity.AsStream().Sample(landings).Subscribe(this, showCount);
    landings.Subscribe(this, [fx = counter->Find("fx")->Get<SparkleView>()](Unit) { fx->Play(); });
}

void LemurGameMyScoreWidget::UpdateScore() { scoreLabel->text = ToNumberString(ScoredGame().MyScore.Get()); }

void LemurGameMyScoreWidget::UpdateRank() {
    int rank = ScoredGame().MyRank;
    GUIUtil::SetCrown(rankIcon, rank);
    rankLabel->text = StringUtil::GetUIString("PondFishing_Rank", ToNumberString(rank));
}

void LemurGameMyScoreWidget::OnUpdateState() {
    DateTime end = ScoredGame().PlayStartAt.Get() + Seconds(ScoredGame().PlayTimeInSec());
    // Stays at 0 after the end. Rounding up below shows 0.2 seconds as 1, so 0 appears only when
    // the time is over.
    double left = std::max((end - ServerClock->Now()).Seconds(), 0.0);
    time->text = StringUtil::GetFullTimeSpanString(Seconds(std::ceil(left)));
}
