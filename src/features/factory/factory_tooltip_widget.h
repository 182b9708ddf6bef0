#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/tooltips/tooltip.h"

// The factory screen's tooltip for a recipe, with the materials that it needs, or the level that it requires.
class FactoryTooltipWidget final : public Tooltip {
public:
    void ShowFor(Ptr<SceneObject> slot, Ref<Blueprint::FactoryRecipe> shown); // appears beside the slot and follows it
    void UpdateTooltipPos(Ptr<SceneObject> dragged) { target = dragged; } // makes the tooltip follow the dragged copy

protected:
    void OnUpdateView() override;
    void OnFrame() override;

private:
    void ShowNeededMaterials();

    Child<Element> frame{"Child/Frame"};
    Child<SceneObject> content{"Child/Content"};
    Child<TextLabel> name{"Child/Content/Head/Name"};
    Child<SceneObject> timeRow{"Child/Content/Head/Time"};
    Child<TextLabel> time{"Child/Content/Head/Time/Label"};
    Child<SceneObject> lockRow{"Child/Content/Head/Lock"};
    Child<TextLabel> lockLevel{"Child/Content/Head/Lock/Label"};
    Child<SceneObject> needs{"Child/Content/Needs"};
    Ref<Blueprint::FactoryRecipe> recipe;
};
