#include "ui/framework/popups/card_strip.h"
#include "core/audio/sound_manager.h"
#include "engine/object/component_type.h"
#include "engine/ui/element.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/touch_box.h"
#include "ui/framework/effects/t_animation_curve.h"
#include "ui/framework/gui_util.h"

COMPONENT(CardStrip, PopupBaseSlideV)

void CardStrip::OnSetupViewTransform() { // instead of the base
    SpanScreen();
    expandCurve = TAnimationCurve::Load("MenuExpandSlideV");
    shrinkCurve = TAnimationCurve::Load("MenuShrinkSlideV");
    heightRange = 380;
    PoseForExpand();
}

// It is drawn for the standard screen; a phone's is wider.
void CardStrip::SpanScreen() {
    float wider = 2 * GUIUtil::GetUIScreenHalfWidth() - float(GUIUtil::STANDARD_SCREEN_WIDTH);
    if (wider <= 0) return;
    for (auto& part : viewTransform->Find("Back")->GetAllInChildren<SpriteView>()) part->size.x += wider;
    auto list = viewTransform->Find("Views");
    list->Get<LayerPanel>()->size.x += wider;
    list->Get<TouchBox>()->size.x += wider;
    list->Find("Slots")->position.x -= wider / 2;
    for (auto atLeft : PartsAtLeft())
        if (auto part = viewTransform->Find(atLeft)) part->position.x -= wider / 2;
    viewTransform->Find("Close")->position.x += wider / 2;
}

void CardStrip::OnBeginExpand() { SoundManager::Instance().PlayUI(0, "2D-HudMenu-SlideUp", 0.3f, /*loop=*/false); }

void CardStrip::OnBeginShrink() { SoundManager::Instance().PlayUI(0, "2D-HudMenu-SlideDown", 0.5f, /*loop=*/false); }
