/*
 * Shows a tree as one of three looks, with fruit, without fruit or wilted, and animates the
 * changes between them. Routines and changes of state share one queue, which is paused until the
 * model has loaded, so they take effect in the order in which they were requested. The animations
 * switch parts of the model directly, and the next UpdateView brings looks and colliders back in
 * line with the state. A newly planted tree keeps its model hidden while separate sprout parts
 * grow.
 */
#include "world/production/trees/tree_object.h"
#include "core/audio/sound_manager.h"
#include "core/game/server_clock.h"
#include "core/resources/resource_helper.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "engine/render/camera.h"
#include "world/traits/trait_routine_q.h"
#include "world/traits/trait_time_trigger.h"

COMPONENT(TreeObject, ModelHolder)

static constexpr float TreeFadeTime = 2 / 3.f;

void TreeObject::Awake() {
    ModelHolder::Awake();
    routineQ = GetOrAdd<TraitRoutineQ>();
    // The routines use parts of the model, so nothing may run before OnModelLoaded has found them
    // and resumes the queue.
    routineQ->Pause();
}

void TreeObject::Enqueue(Routine routine) { routineQ->Enqueue(std::move(routine)); }

// ---- the model

void TreeObject::OnModelLoaded() {
    treeFruit = GOHelper::FindChild(Model(), "0");
    treeNormal = GOHelper::FindChild(Model(), "1");
    treeWilt = GOHelper::FindChild(Model(), "2");
    treeAnim = Model()->Find("DRT/SKEL")->Get<ClipPlayer>();
    // Growth would join the end of the queue, and whatever is waiting already would play on a
    // hidden model. So the tree skips the sprout and appears fully grown.
    if (routineQ->HasRoutines()) isSprout = false;
    UpdateView();
    if (isSprout) Enqueue(BecomeTree());
    routineQ->Resume();
}

// Resets the model for the pool, because it may be in the middle of a fade, or felled.
void TreeObject::OnFreeResource() {
    routineQ->StopAll();
    // Without a loaded model, the parts used below haven't been found.
    if (!IsLoaded()) return;
    treeAnim->Stop();
    Model()->SetActive(true);
    GOHelper::MakeOpaque(Model());
    for (auto& part : {treeFruit, treeNormal, treeWilt}) part->SetActive(false);
}

void TreeObject::EnableCollider() {
    Model()->Find("DRT/Collider")->SetActive(!isWilt);
    Model()->Find("DRT/ColliderWilt")->SetActive(isWilt);
}

void TreeObject::DisableCollider() {
    for (auto* path : {"DRT/Collider", "DRT/ColliderWilt"}) Model()->Find(path)->SetActive(false);
}

Ptr<SceneObject> TreeObject::SpawnPart(const std::string& templateName, Vec3 position) {
    // The part is attached to `object` and not to the model, so a sprout can be seen while the
    // model is inactive.
    auto part = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::Prop, ResourceInfo().bundleNumber, templateName, object);
    part->position = position;
    return part;
}

// ---- the state

void TreeObject::SetSproutInfo(std::array<std::string, 3> templateNames) {
    sproutResNames = std::move(templateNames);
    isSprout = true;
}

void TreeObject::SetTreeState(bool wilted, DateTime fruitEndAt) {
    isWilt = wilted;
    fruitGrowAt = fruitEndAt;
    auto trigger = GetOrAdd<TraitTimeTrigger>();
    // An earlier trigger may be set for a time that no longer holds.
    trigger->StopAll();
    // If the fruit is due already, no trigger is needed, since UpdateView shows it anyway. The
    // trigger queues its update, so fruit that falls due during an animation appears after it.
    if (!wilted && fruitEndAt > ServerClock->Now())
        trigger->Run(fruitEndAt, GOAction<>::New(object)->OnLive([tree = Ptr(this)] { tree->EnqueueUpdateView(); }));
}

void TreeObject::EnqueueTreeState(bool wilted, DateTime fruitEndAt) {
    // The values are copied now but take effect when their turn comes. Until then IsWilted returns
    // the old state.
    routineQ->Enqueue([=, tree = Ptr(this)] { tree->SetTreeState(wilted, fruitEndAt); });
}

void TreeObject::EnqueueUpdateView() {
    routineQ->Enqueue([tree = Ptr(this)] { tree->UpdateView(); });
}

void TreeObject::UpdateView() {
    if (!IsLoaded()) return;
    Model()->SetActive(!isSprout);
    // Wilting takes precedence over fruit that is due. The loop then leaves just one look active,
    // whatever an animation has switched before.
    auto shown = isWilt ? treeWilt : fruitGrowAt <= ServerClock->Now() ? treeFruit : treeNormal;
    for (auto& look : {treeFruit, treeNormal, treeWilt}) look->SetActive(look == shown);
    EnableCollider();
}

// ---- planting

// Draws `first` before `second`. Where two transparent looks overlap, the one that is drawn first hides the parts of
// the other that are behind it. So the more opaque one has to be first.
static void DrawInTurn(Ptr<SceneObject> first, Ptr<SceneObject> second) {
    // Both are reset first, because the two swap places halfway through a fade.
    for (auto& look : {first, second}) GOHelper::SetRenderQueue(look, 0);
    GOHelper::SetRenderQueue(second, 1);
}

// `outgoing` may be null.
static Routine CrossFadeSprout(Ptr<SceneObject> outgoing, Ptr<SceneObject> incoming) {
    constexpr float FirstAlpha = 0.3f;
    if (outgoing) GOHelper::EnableAlpha(outgoing, 0);
    GOHelper::EnableAlpha(incoming, 0);
    for (float time = 0; time < TreeFadeTime; time += Time::delta) {
        float share = TweenCurve(TweenType::easeOutQuad, 0, 1, time / TreeFadeTime);
        // After half the time, easeOutQuad gives a share of 0.75. The incoming look then has an
        // alpha of 0.3 + 0.7 * 0.75 = 0.825 and the outgoing one 0.25, so the incoming one is
        // drawn first. The first sprout has nothing to replace, so it starts at 0 and also grows
        // in height.
        GOHelper::SetAlpha(incoming, outgoing ? std::lerp(FirstAlpha, 1.f, share) : share);
        if (outgoing) {
            GOHelper::SetAlpha(outgoing, 1 - share);
            share < 0.5f ? DrawInTurn(outgoing, incoming) : DrawInTurn(incoming, outgoing);
        } else {
            GOHelper::SetHeightScale(incoming, share);
        }
        YIELD();
    }
    // The loop ends before a share of 1 is applied, so the final height and opacity are set here.
    GOHelper::SetHeightScale(incoming, 1);
    GOHelper::MakeOpaque(incoming);
    Destroy(outgoing);
}

Routine TreeObject::BecomeTree() {
    Ptr<SceneObject> sprout;
    for (auto& name : sproutResNames) {
        auto next = SpawnPart(name);
        YIELD(CrossFadeSprout(sprout, next));
        sprout = next;
    }
    // The flag has to be cleared before UpdateView, or the model would stay hidden during the last
    // fade. That fade leads to treeNormal, the look of a living tree whose fruit isn't due.
    isSprout = false;
    UpdateView();
    YIELD(CrossFadeSprout(sprout, treeNormal));
}

// ---- the harvest

static Routine DropFruit(Ptr<SceneObject> fruit) {
    constexpr float Gravity = 9.8f, RestingHeight = 0.3f;
    for (float speed = 0; fruit->position.y > RestingHeight;) {
        YIELD();
        // With frames of 0.1 s, the speed is 0.98 after the first frame and 1.96 after the second,
        // so a fruit at 1.5 sinks to 1.402 and then to 1.206. The lower limit makes it stop
        // exactly at RestingHeight, which also ends the loop.
        speed += Gravity * Time::delta;
        fruit->position.y = std::max(fruit->position.y - speed * Time::delta, RestingHeight);
    }
}

void TreeObject::OnShakeTree() { Enqueue(ShakeTree()); }

Routine TreeObject::ShakeTree() {
    constexpr float UntilHandsTouch = 0.2f, FruitLiesFor = 0.3f, CrownHeight = 1.5f;
    constexpr char Shake[] = "shake01";
    DisableCollider();
    YIELD(WaitForSeconds(UntilHandsTouch));

    SoundManager::Instance().PlayOnTarget(-1, "3D-Plant-Shake", 0.8f, /*loop=*/false, object);
    std::vector fallen{ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, "FX_Leaf", object)};
    fallen[0]->position = {0, CrownHeight, 0};
    treeAnim->Play(Shake);
    YIELD(WaitForSeconds(treeAnim->State(Shake)->Length()));
    treeAnim->Stop();

    // The first fruit falls on the side facing the camera, where the tree can't hide it. The
    // height of this direction is dropped, so all three start at CrownHeight.
    Vec3 toCamera = Camera::Main()->object->WorldRotation() * Vec3{0, 0, -1};
    const Vec3 branches[] = {
        {toCamera.x, CrownHeight, toCamera.z}, {0.8f, CrownHeight, 0.05f}, {-0.6f, CrownHeight, -0.1f}};
    for (Vec3 branch : branches) {
        fallen.push_back(SpawnPart(fruitResName, branch));
        YIELD(DropFruit(fallen.back()));
    }
    YIELD(WaitForSeconds(FruitLiesFor));
    for (auto& part : fallen) Destroy(part);
    // Just the looks change here. fruitGrowAt stays as it is, so a new state with a later time has
    // to be set before the next UpdateView, or the fruit is shown again.
    treeNormal->SetActive(true);
    treeFruit->SetActive(false);
}

// ---- felling and wilting

void TreeObject::OnStrikeTree() { Enqueue(StrikeTree()); }

Routine TreeObject::StrikeTree() {
    constexpr float UntilLastBlow = 3.5f;
    DisableCollider();
    YIELD(WaitForSeconds(UntilLastBlow));
    GOHelper::EnableAlpha(Model(), 0);
    YIELD(GOHelper::FadeAlpha(Model(), 1, 0, TreeFadeTime, TweenType::easeInQuad));
    // The model is made opaque for its next use and hidden in the same step, so it doesn't flash
    // up in between.
    GOHelper::MakeOpaque(Model());
    Model()->SetActive(false);
}

void TreeObject::OnWiltTree() { Enqueue(ChangeLook(/*toWilted=*/true)); }

void TreeObject::OnReviveTree() { Enqueue(ChangeLook(/*toWilted=*/false)); }

static Routine FadeLook(Ptr<SceneObject> look, float from, float to, TweenType curve) {
    constexpr float Duration = 0.5f;
    GOHelper::EnableAlpha(look, 0);
    YIELD(GOHelper::FadeAlpha(look, from, to, Duration, curve));
    GOHelper::MakeOpaque(look);
}

Routine TreeObject::ChangeLook(bool toWilted) {
    // The look that fades out is the one on show, since a tree may wilt with or without its fruit.
    // Reviving leads to treeNormal, and fruit that is due waits for the next UpdateView.
    auto living = treeFruit->ActiveSelf() ? treeFruit : treeNormal;
    auto outgoing = toWilted ? living : treeWilt, incoming = toWilted ? treeWilt : treeNormal;
    DisableCollider();
    if (!toWilted) SoundManager::Instance().PlayOnTarget(0, "3D-Plant-Water", 0.8f, /*loop=*/false, object);
    // The looks take turns and don't overlap: one fades from 1 to 0.6 and is switched off, then
    // the other starts at 0.3 and fades in.
    YIELD(FadeLook(outgoing, 1, 0.6f, TweenType::easeInExpo));
    outgoing->SetActive(false);
    incoming->SetActive(true);
    YIELD(FadeLook(incoming, 0.3f, 1, TweenType::easeInQuad));
}
