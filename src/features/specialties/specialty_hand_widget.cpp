#include "features/specialties/specialty_hand_widget.h"
#include "engine/object/component_type.h"
#include "state/data_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/effects/floating_pictures.h"
#include "world/objects/identity.h"

COMPONENT(SpecialtyHandWidget, PictureOfThing)

void SpecialtyHandWidget::SetData(Ptr<SceneObject> followed, float height, bool outdoor, float width) {
    target = followed;
    thing = followed->GetInParents<Identity>()->object;
    isOutdoor = outdoor;
    drt->position = {width, height, 0};
}

void SpecialtyHandWidget::AfterUpdate() {
    bool onThisSide = DataManager::Instance().IsOutdoor() == isOutdoor;
    bool fromAbove = UIManager::Instance().State.Get() == UIState::BirdsEyeView;
    Get<UIPropTweenShowHide>()->UpdateVisibility(onThisSide && !fromAbove);
    if (target) object->position = target->WorldPosition();
}
