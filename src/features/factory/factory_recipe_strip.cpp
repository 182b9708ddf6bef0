/*
 * Lays out the recipes of a factory in a row, and scrolls it by pages when there are more than
 * seven. Show picks and sorts the recipes, fills the slots, then derives the background, the
 * grid's position and the arrows from the count. That count also limits TurnPage and Update
 * through MaxOffset, so Show has to run first.
 */
#include "features/factory/factory_recipe_strip.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "engine/ui/grid_layout.h"
#include "engine/ui/scroll_view.h"
#include "features/factory/factory_recipe_slot.h"
#include "foundation/text/format.h"
#include "protocol/factory.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/buttons/t_button_enabler.h"

COMPONENT(FactoryRecipeStrip, Component, (recipeSlot), (OnClickLeftArrow, OnClickRightArrow))

static constexpr int MinCountForArrow = 7; // how many recipes fit without scrolling

static std::vector<Ref<Blueprint::FactoryRecipe>> RecipesToShow(int32_t factoryRefID) {
    std::vector<Ref<Blueprint::FactoryRecipe>> recipes;
    for (auto [id, recipe] : Table<Blueprint::FactoryRecipe>())
        if (recipe->Factory == factoryRefID) recipes.push_back(recipe);
    std::ranges::sort(recipes, {}, [](auto& recipe) { return std::pair(recipe->LevLimit, recipe->ID); });
    int level = DataManager::Instance().MyAvatar->Level;
    // Works because the list is sorted by level first. With limits 1, 3, 8 and 10 and a player at
    // level 5, it finds 8, and the next line erases 10.
    auto firstLocked = std::ranges::find_if(recipes, [=](auto& recipe) { return recipe->LevLimit > level; });
    if (firstLocked != recipes.end()) recipes.erase(firstLocked + 1, recipes.end());
    return recipes;
}

void FactoryRecipeStrip::Show(int32_t factoryRefID) {
    constexpr float RecipeBGGap = 50;
    recipeCount = 0;
    for (auto& recipe : RecipesToShow(factoryRefID)) {
        std::string name = Format("{0:00}", recipeCount);
        auto slot = recipesGrid->object->Find(name);
        // Slots are found by their two-digit names, so showing the strip again refills them
        // instead of adding duplicates.
        if (!slot) slot = Instantiate(recipeSlot, recipesGrid->object);
        slot->name = name;
        slot->position.x = float(recipeCount++) * recipesGrid->cell.x;
        slot->Get<FactoryRecipeSlot>()->UpdateView(recipe);
    }
    float width = float(std::min(recipeCount, MinCountForArrow)) * recipesGrid->cell.x;
    background->size.x = width + RecipeBGGap;
    // Centres the visible part around zero. Three cells of 100 give a width of 300 and a start at
    // -100, so the slots sit at -100, 0 and 100.
    recipesGrid->object->position.x = (recipesGrid->cell.x - width) / 2;
    arrows->SetActive(recipeCount > MinCountForArrow);
    scrollView->SetEnabled(recipeCount > MinCountForArrow);
    scrollView->InvalidateContentBounds();
    FitBetweenHudButtons();
}

// Shrinks a long strip, so that it fits between the HUD's buttons on both sides.
void FactoryRecipeStrip::FitBetweenHudButtons() {
    constexpr float room = 770;
    float width = arrows->ActiveSelf() ? 2 * WidgetBounds(object, arrows).max.x : background->size.x;
    // The limit of 1 keeps a short strip from being enlarged. A width of 1100 gives a scale of
    // 0.7.
    float scale = std::min(1.f, room / width);
    object->scale = {scale, scale, 1};
}

Ptr<SceneObject> FactoryRecipeStrip::SlotOf(int32_t recipeID) const {
    for (auto& slot : recipesGrid->object->Children())
        if (slot->Get<FactoryRecipeSlot>()->Recipe()->ID == recipeID) return slot;
    return nullptr;
}

// ---- paging

float FactoryRecipeStrip::MaxOffset() const { return float(recipeCount - MinCountForArrow) * recipesGrid->cell.x; }

// Ignores a tap while the last page turn is still running. The upper bound is negative with fewer
// than seven recipes, which std::clamp doesn't allow, so this relies on Show hiding the arrows
// then.
void FactoryRecipeStrip::TurnPage(float direction) {
    constexpr float seconds = 0.4f;
    if (Tween::IsRunning(tweenPosID)) return;
    scrollView->StopScroll();
    // The scroll view's offset runs negative towards the right end; it is negated here and back
    // again in the callback. With ten cells of 100, a page from 0 aims at 700 and is clamped to
    // 300.
    float from = -scrollView->ScrollOffset().x;
    float to = std::clamp(from + direction * MinCountForArrow * recipesGrid->cell.x, 0.f, MaxOffset());
    tweenPosID = Tween::Value(object, from, to, seconds, TweenType::easeInOutQuad,
        [SELF](float offset) { scrollView->ScrollTo({-offset, 0, 0}); });
}

void FactoryRecipeStrip::Update() {
    constexpr float nearTheEnd = 30;
    float offset = -scrollView->ScrollOffset().x;
    leftArrow->enableButton = offset >= nearTheEnd;
    rightArrow->enableButton = offset <= MaxOffset() - nearTheEnd;
}
