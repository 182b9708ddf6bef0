/*
 * Turns the avatar figure as the player drags, and adds up the rotation in savedTurn so that a
 * newly built figure can take it over.
 */
#include "ui/framework/previews/avatar_look_view.h"
#include "engine/object/component_type.h"
#include "state/avatar/character_appearence_data.h"
#include "ui/framework/previews/look_views.h"

COMPONENT(AvatarLookView, Component, (), (OnDrag))

static void TurnLookFigure(Ptr<SceneObject> figure, float degrees) {
    figure->SetAngles({0, figure->Angles().y + degrees, 0});
}

void AvatarLookView::ShowAppearence(bool ignoreReset, float viewportSize) {
    if (!avatarAppearence) return;
    LookViews::Instance().StartAvatarLookView(avatarAppearence, viewportSize);
    if (!ignoreReset) savedTurn = 0;
    // The stage was just rebuilt, so the whole saved turn is applied again.
    TurnLookFigure(LookViews::Instance().AvatarFigure(), savedTurn);
}

void AvatarLookView::HideAppearence() {
    LookViews::Instance().StopAvatarLookView();
    savedTurn = 0;
}

void AvatarLookView::OnDrag(Vec2 pixels) {
    auto figure = LookViews::Instance().AvatarFigure();
    if (!figure) return;
    // One degree per pixel: dragging 30 pixels to the right turns the figure by -30 degrees.
    TurnLookFigure(figure, -pixels.x);
    savedTurn -= pixels.x;
}
