/*
 * Plays the animation of a draw, prize by prize, and tells the PropThemePickWidget when to
 * announce and reveal each one. Start dresses the wizard and begins an opening step, which leads
 * to a loop over the prizes and finally to the summary of all rewards. The loop keeps its place in
 * `shown`, outside the routine, so that SetSkip can stop the routines and start the loop again
 * without repeating a prize.
 */
#include "features/shops/prop_store/prop_store_theme_pick.h"
#include "characters/looks/character_outfit.h"
#include "characters/looks/equip_parts.h"
#include "characters/looks/setup_animation.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "engine/render/camera.h"
#include "features/shops/prop_store/prop_theme_pick_widget.h"
#include "protocol/avatar.h"
#include "protocol/dweller.h"
#include "protocol/shop.h"
#include "protocol/table.h"
#include "state/avatar/character_appearence_data.h"
#include "ui/framework/widget_manager.h"

COMPONENT(PropStoreThemePick, Component, (parentFX))

static constexpr float StageHeight = 5000, Overlap = 0.3f;

void PropStoreThemePick::SetRewardItemList(int grade, ThemePrizes prizes) {
    boxGrade = grade;
    rewardItemList = std::move(prizes);
}

Ref<RenderTexture> PropStoreThemePick::Picture() {
    // The texture is created once and then reused, so the camera goes on drawing into the one the
    // screen already has.
    if (!picture) object->GetInChildren<Camera>()->targetTexture = picture = New<RenderTexture>(1024, 576);
    return picture;
}

void PropStoreThemePick::Start() {
    Component::Start();
    object->SetWorldPosition({400, StageHeight, 0});
    DressWizard();
    StartRoutine(EffectFirstStep());
}

// Creates the look of the wizard. A higher grade of the draw gives him a richer robe.
void PropStoreThemePick::DressWizard() {
    constexpr int32_t wizRef = 2001, firstRobe = 10006;
    auto wiz = Row<Blueprint::Npc>(wizRef);
    auto look = New<CharacterAppearenceData>();
    look->Gender = wiz->Gender;
    look->HairColorRefID = wiz->HairColorID;
    look->SkinColorRefID = wiz->SkinColorID;
    // The robes of the grades have consecutive IDs: grade 1 wears 10006, grade 2 wears 10007.
    for (int32_t part : {wiz->Hair, wiz->Face, wiz->HeadAcc, firstRobe + boxGrade - 1}) look->SetEquipment(part);
    CharacterHelper::LoadEquip(object->GetInChildren<EquipParts>(), look, /*useGradeFx=*/false);
}

float PropStoreThemePick::PlayClip(const std::string& name) {
    for (auto& effect : parentFX->Children()) effect->SetActive(effect->name == "FX_" + name);
    auto figure = object->GetInChildren<SetupAnimation>();
    auto clip = figure->animSet->State(name);
    // Without such a clip, the wait is 0 and the sequence simply moves on.
    if (!clip) return 0;
    figure->playClip = name;
    figure->ResetCrossFade();
    // The next clip starts 0.3 seconds before this one ends: a clip of 2 seconds gives 1.7.
    return clip->Length() - Overlap;
}

Routine PropStoreThemePick::PlayClipToEnd(std::string clip) { YIELD(WaitForSeconds(PlayClip(clip))); }

// Plays the animation. If one part of it fails, the next one still plays, because the player has paid for the prizes.
Routine PropStoreThemePick::EffectFirstStep() {
    YIELD(StartRoutine(PlayClipToEnd("01")));
    StartRoutine(EffectPickStep());
}

Routine PropStoreThemePick::EffectPickStep() {
    while (shown < rewardItemList.size()) {
        // The counter goes up before the prize is shown, so a prize that fails or is skipped isn't
        // tried again.
        YIELD(StartRoutine(ShowPrize(rewardItemList[shown++])));
        isOnShow = false;
    }
    if (auto screen = WidgetManager::Instance().Get<PropThemePickWidget>()) screen->ShowAllRewards(rewardItemList);
}

Routine PropStoreThemePick::ShowPrize(ThemePrizes::value_type drawn) {
    auto [prize, count] = drawn;
    bool isRare = prize->RewardType == Blueprint::ThemeShopItemType::Specialty;
    auto screen = WidgetManager::Instance().Get<PropThemePickWidget>();
    if (!screen) co_return;
    screen->AnnounceItem(isRare);
    YIELD(PlayClipToEnd(isRare ? "02u" : "02n"));
    YIELD(PlayClipToEnd("03"));
    // The screen may have gone during the waits, so it is checked again.
    if (!screen) co_return;
    screen->RevealItem(*prize, count);
    isOnShow = true;
    YIELD(WaitForSeconds(PlayClip(isRare ? "04u" : "04n") + 1));
}

void PropStoreThemePick::SetSkip() {
    // Taps count only while a prize is visible, and clearing the flag makes a second tap do
    // nothing. Thus no prize can be skipped before it has been revealed.
    if (!std::exchange(isOnShow, false)) return;
    // This stops the old loop too, so that two never run at once. After a skip of the first of
    // three prizes, `shown` is 1 and the new loop goes on with the second. After the last, it goes
    // straight to the summary.
    StopAllRoutines();
    StartRoutine(EffectPickStep());
}
