/*
 * Opens a popup by scaling its view from shrinkScale to expandScale while the alpha rises from 0
 * to 1; closing fades the alpha back and leaves the scale alone.
 */
#include "ui/framework/popups/popup_base_type0.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "engine/ui/layer_panel.h"

COMPONENT(PopupBaseType0, WidgetBaseEx, (shrinkScale, expandScale, shrinkDuration, expandDuration))

void PopupBaseType0::PoseForExpand() {
    viewTransform->scale = shrinkScale;
    Get<LayerPanel>()->alpha = 0;
}

void PopupBaseType0::PlayExpand() {
    Tween::Alpha(object, 1, expandDuration, TweenType::easeOutExpo);
    // Only this tween reports OnExpanded, so the event comes once.
    Tween::Scale(viewTransform, expandScale, expandDuration, TweenType::easeOutCubic, [SELF] { OnExpanded(); });
}

int PopupBaseType0::PlayShrink() {
    return Tween::Alpha(object, 0, shrinkDuration, TweenType::easeInCubic, [SELF] { OnShrinked(); });
}
