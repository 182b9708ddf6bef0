/*
 * Once, in Start, works out the width of the root from its height and the screen's proportions,
 * and uses STANDARD_SCREEN_WIDTH if that is larger.
 */
#include "ui/framework/layout/t_fit_to_screen.h"
#include "engine/object/component_type.h"
#include "engine/render/screen.h"
#include "engine/ui/element.h"
#include "engine/ui/ui_root.h"
#include "ui/framework/gui_util.h"

COMPONENT(TFitToScreen, Component)

void TFitToScreen::Start() {
    Component::Start();
    auto root = object->GetInParents<UIRoot>();
    auto picture = Get<TextureView>();
    // A root 640 units high on a 1920 by 1080 screen is about 1137 units wide.
    if (root && picture)
        picture->ScaleToWidth(
            float(std::max(GUIUtil::STANDARD_SCREEN_WIDTH, root->HeightInUnits() * Screen->width / Screen->height)));
}
