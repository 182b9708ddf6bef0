/*
 * Passes each request to show, hide, turn or animate a ranked character on to LookViews. Both Show
 * functions note where the character stands, as a camera index or as -1 for a place beside a list,
 * and dragging and the animations find the figure by that index. So ShowFameHallAppearence has to
 * run, with the appearance set, before either animation is started.
 */
#include "features/rankings/ranker_look_view.h"
#include "core/game/game_manager.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "state/avatar/character_appearence_data.h"
#include "ui/framework/previews/look_views.h"
#include "world/cached_scene_objects.h"

COMPONENT(RankerLookView, Component, (), (OnDrag))

void RankerLookView::ShowAppearence() {
    if (!avatarAppearence) return;
    fameHallCamIndex = -1;
    LookViews::Instance().StartRankerLookView(avatarAppearence);
}

void RankerLookView::HideAppearence() { LookViews::Instance().StopRankerLookView(); }

void RankerLookView::ShowFameHallAppearence(int index) {
    if (!avatarAppearence) return;
    fameHallCamIndex = index;
    LookViews::Instance().StartFameHallLookView(avatarAppearence, index);
}

void RankerLookView::HideFameHallAppearence(int index) { LookViews::Instance().StopFameHallLookView(index); }

void RankerLookView::OnDrag(Vec2 pixels) {
    auto figure = LookViews::Instance().RankerFigure(fameHallCamIndex);
    // Only the y angle follows the drag: with pixels.x at 30, an angle of 90 becomes 60.
    if (figure) figure->SetAngles({0, figure->Angles().y - pixels.x, 0});
}

void RankerLookView::StartWinAnim() {
    constexpr float overhead = 1.6f;
    bool isFemale = avatarAppearence->Gender == Blueprint::Gender::Female;
    LookViews::Instance().StartFameHallAnim(fameHallCamIndex, isFemale ? "w_levelup01" : "m_levelup01");
    auto effect = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, "FX_Chr_Create", GameManager->Scene->FXGroup);
    effect->SetWorldPosition(object->WorldPosition() + Vec3{0, overhead, 0});
}

void RankerLookView::StartLoseAnim() { LookViews::Instance().StartFameHallAnim(fameHallCamIndex, "notallowed01"); }
