#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/popups/popup_base_tooltip.h"

// Part of the factory screen: what a recipe takes, or the level at which it opens.
class FactoryTooltipWidget final : public PopupBaseTooltip {
public:
    void ShowFor(Ptr<SceneObject> slot, Ref<Blueprint::FactoryRecipe> shown); // beside the slot, which it follows
    void UpdateTooltipPos(Ptr<SceneObject> dragged) { target = dragged; }     // follows that from now on

protected:
    void OnUpdateState() override;

private:
    void ResetLayout(const Blueprint::FactoryRecipe& recipe);

    Child<Element> frame{"Child/Frame"};
    Child<SceneObject> content{"Child/Content"};
    Child<TextLabel> name{"Child/Content/Name"};
    Child<SceneObject> timeRow{"Child/Content/Time"};
    Child<TextLabel> time{"Child/Content/Time/Label"};
    Child<SceneObject> lockRow{"Child/Content/Lock"};
    Child<TextLabel> lockLevel{"Child/Content/Lock/Label"};
    Child<SceneObject> needs{"Child/Content/Needs"};
    Ptr<SceneObject> target;
};
