/*
 * Fills a card or a button by looking up its children by name, so the object passed in must have
 * children with exactly these names.
 */
#include "features/buildings/grade_views.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/ui/element.h"
#include "ui/framework/buttons/t_button_enabler.h"

namespace GradeViews {
void ShowCard(Ptr<SceneObject> card, const BuildingGrade& grade) {
    card->Find("Icon")->Get<TextureView>()->texture =
        ResourceHelper::GetBuildingExteriorIconTextureByName(grade.bundleNumber, grade.icon);
    card->Find("Name")->Get<TextLabel>()->text = grade.name;
}

void UpdateLevelLock(Ptr<SceneObject> button, const BuildingGrade& grade) {
    bool isReached = grade.IsLevelReached();
    button->Get<TButtonEnabler>()->enableButton = isReached;
    button->Find("Label")->SetActive(isReached);
    button->Find("LevelLock")->SetActive(!isReached);
    // The level is written even while LevelLock is hidden, so the text is already right when the
    // lock is shown.
    button->Find("LevelLock/Text")->Get<TextLabel>()->text = StringUtil::GetLevel(grade.levLimit);
}
}
