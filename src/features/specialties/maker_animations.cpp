/*
 * Runs the product's growth and the lights as routines, and the lemur's slide as a tween. Play and
 * ShowStill both call Stop first, so that effects of an earlier call don't run beside the new
 * ones. Awake has to come before them, because it records the full size and the places that they
 * start from.
 */
#include "features/specialties/maker_animations.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"

COMPONENT(MakerAnimations, Component)

static void Switch(Ptr<SceneObject> lights, bool on) {
    for (auto& light : lights->Children()) light->SetActive(on);
}

void MakerAnimations::Awake() {
    Component::Awake();
    fillPlace = fill->object->position;
    fillSize = fill->size;
    lemurStart = lemur->position.x;
}

void MakerAnimations::Play(Ref<gfx::Image> product, bool works) {
    Stop();
    fill->texture = product;
    StartRoutine(FillProduct());
    SlideLemurIn();
    for (auto& lights : {sparks, arrows, lamps}) Switch(lights, false);
    if (!works) return;
    StartRoutine(RunLights(sparks, {"2", "1", "0"}, /*step=*/0.3f));
    StartRoutine(RunLights(arrows, {"0", "1", "2"}, /*step=*/0.25f));
    StartRoutine(BlinkLamps());
}

void MakerAnimations::Stop() {
    StopAllRoutines();
    Tween::Cancel(lemurTweenID);
}

void MakerAnimations::ShowStill(Ref<gfx::Image> product) {
    Stop();
    fill->texture = product;
    ShowFilled(1);
    for (auto& part : {sparks, arrows, lamps}) Switch(part, false);
    lemur->SetActive(false);
}

// Shows the product up to `share` of its height.
void MakerAnimations::ShowFilled(float share) {
    fill->uv = {0, 0, 1, share};
    fill->size.y = std::floor(fillSize.y * share);
    // Lowers the centre by half of the missing height, so the bottom edge stays put: with a height
    // of 100 and a share of 0.4, it moves down by 30.
    fill->object->position.y = fillPlace.y - (1 - share) * fillSize.y / 2;
}

Routine MakerAnimations::FillProduct() {
    constexpr float Share = 0.03f, Step = 0.1f;
    // The cap makes the last step exactly 1, which ends the loop after about 3.3 seconds.
    for (float h = Share;; h = std::min(h + Share, 1.f)) {
        ShowFilled(h);
        if (h == 1) co_return;
        YIELD(WaitForSeconds(Step));
    }
}

// Takes `order` by value, because the routine goes on after the caller's list is gone. One pass
// lights them in turn, the next puts them out in turn.
Routine MakerAnimations::RunLights(Ptr<SceneObject> lights, std::vector<std::string> order, float step) {
    for (bool on = true;; on = !on)
        for (auto& name : order) {
            YIELD(WaitForSeconds(step));
            lights->Find(name)->SetActive(on);
        }
}

Routine MakerAnimations::BlinkLamps() {
    constexpr float Step = 0.35f;
    for (bool on = true;; on = !on) {
        Switch(lamps, on);
        YIELD(WaitForSeconds(Step));
    }
}

void MakerAnimations::SlideLemurIn() {
    constexpr float Place = 240, Time = 0.9f;
    lemur->SetActive(true);
    lemur->position.x = lemurStart;
    lemurTweenID = Tween::MoveX(lemur, Place, Time, TweenType::easeInOutBack);
}
