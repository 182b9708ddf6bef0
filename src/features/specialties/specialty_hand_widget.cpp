/*
 * Keeps the icon at its maker: SetData shifts the child by the offsets once, and AfterUpdate then
 * moves the whole object to the followed point as long as there is one.
 */
#include "features/specialties/specialty_hand_widget.h"
#include "engine/object/component_type.h"
#include "world/effects/floating_pictures.h"
#include "world/objects/identity.h"

COMPONENT(SpecialtyHandWidget, TouchProxy)

void SpecialtyHandWidget::SetData(Ptr<SceneObject> followed, float height, bool outdoor, float width) {
    target = followed;
    thing = followed->GetInParents<Identity>()->object;
    isOutdoor = outdoor;
    drt->position = {width, height, 0};
}

void SpecialtyHandWidget::AfterUpdate() {
    Get<UIPropTweenShowHide>()->UpdateVisibilityByPlace(isOutdoor);
    if (target) object->position = target->WorldPosition();
}
