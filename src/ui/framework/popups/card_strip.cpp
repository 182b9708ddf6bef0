#include "ui/framework/popups/card_strip.h"
#include "core/audio/sound_manager.h"
#include "engine/object/component_type.h"
#include "engine/ui/element.h"
#include "engine/ui/layer_panel.h"
#include "ui/framework/effects/t_animation_curve.h"
#include "ui/framework/gui_util.h"

COMPONENT(CardStrip, PopupBaseSlideV)

void CardStrip::OnSetupViewTransform() { // doesn't call the base
    SpanScreen();
    expandCurve = TAnimationCurve::Load("MenuExpandSlideV");
    shrinkCurve = TAnimationCurve::Load("MenuShrinkSlideV");
    heightRange = 380;
    PoseForExpand();
}

void CardStrip::OnFrame() {
    if (viewTransform) SpanScreen();
}

// Makes the strip as wide as the screen. Its template is made for the standard screen, but a phone's screen is wider,
// and a window can be made wider.
void CardStrip::SpanScreen() {
    float wanted = 2 * GUIUtil::GetUIScreenHalfWidth() - float(GUIUtil::STANDARD_SCREEN_WIDTH);
    float by = wanted - std::exchange(extraWidth, wanted);
    if (by == 0) return;
    for (auto& part : viewTransform->Find("Back")->GetAllInChildren<SpriteView>()) part->size.x += by;
    auto list = viewTransform->Find("Views");
    list->Get<LayerPanel>()->size.x += by;
    list->Find("Slots")->position.x -= by / 2;
    for (auto atLeft : PartsAtLeft())
        if (auto part = viewTransform->Find(atLeft)) part->position.x -= by / 2;
    viewTransform->Find("Close")->position.x += by / 2;
}

void CardStrip::OnBeginExpand() { SoundManager::Instance().PlayUI(0, "2D-HudMenu-SlideUp", 0.3f, /*loop=*/false); }

void CardStrip::OnBeginShrink() { SoundManager::Instance().PlayUI(0, "2D-HudMenu-SlideDown", 0.5f, /*loop=*/false); }
