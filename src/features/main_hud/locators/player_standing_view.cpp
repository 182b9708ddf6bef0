/*
 * Turns a standing into what is seen above the head: a score, a crown for the rank, and a mark for
 * guests.
 */
#include "features/main_hud/locators/player_standing_view.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "ui/framework/gui_util.h"

COMPONENT(PlayerStandingView, Component)

void PlayerStandingView::Show(PlayerStanding standing) {
    bool isWeight = standing.game == PlayerStanding::Game::PondFishing;
    score->SetActive(standing.score > 0);
    // A pond fishing score of 2350 is passed on as a weight of 2.35.
    score->text = isWeight ? StringUtil::GetWeight(float(standing.score) / 1000) : ToNumberString(standing.score);
    GUIUtil::SetCrown(crown, standing.rank);
    // Needs the crown's new state, so SetCrown goes first.
    joined->SetActive(standing.isGuest && !crown->object->ActiveSelf());
}
