/*
 * Keeps the catalogues' scroll position in the UIManager and turns a press on a card into a
 * description or the start of placing. The strip saves its offset when it begins to shrink, and
 * ShowCards restores it after refilling the grid. Update follows a press from frame to frame until
 * it ends or the card is pulled out.
 */
#include "features/placement/catalogue_strip.h"
#include "engine/object/component_type.h"
#include "engine/time/time.h"
#include "engine/ui/ui_root.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/input/input_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(CatalogueStrip, CardStrip)
COMPONENT(CatalogueSlot, UIReuseScrollViewCell, (), (OnPressSlot, OnReleaseSlot))

// ---- the strip

void CatalogueStrip::OnBeginShrink() {
    CardStrip::OnBeginShrink();
    SaveScrollPosition();
}

void CatalogueStrip::SaveScrollPosition() const {
    // Scrolling makes the offset negative, so -250 is stored as 250 and ShowCards negates it
    // again. A strip dragged past its start is stored as 0.
    UIManager::Instance().SetPanelOffset(std::max(0.f, -uiGrid->m_ReuseScrollView->ScrollOffset().x), 0);
}

void CatalogueStrip::ShowCards(std::vector<Ref<IReuseCellData>> cards) {
    uiGrid->InitData();
    uiGrid->ClearItem();
    for (auto& card : cards) uiGrid->AddItem(card);
    // The move below is relative, so it has to begin at the start of the list.
    uiGrid->ResetPosition();
    uiGrid->m_ReuseScrollView->MoveRelative({-UIManager::Instance().GetPanelOffset().x, 0, 0});
    uiGrid->UpdateAll();
    uiGrid->m_ReuseScrollView->RestrictWithinBounds(/*instant=*/true); // the previous list may have been longer
}

// ---- a card

static std::optional<Vec2> FingerOnCard() { return InputManager::Instance().GetCurrentDevice().TouchInputRay(); }

void CatalogueSlot::OnPressSlot() {
    auto finger = FingerOnCard();
    isPressed = finger.has_value();
    screenPos = finger.value_or(Vec2());
    timeDelta = 0;
}

void CatalogueSlot::OnReleaseSlot() {
    isPressed = false;
    // Taking the ID out means that a second call, for example from OnDisable, hides nothing twice.
    if (!shownTooltip.empty()) WidgetManager::Instance().Hide(std::exchange(shownTooltip, ""));
}

void CatalogueSlot::OnDisable() {
    UIReuseScrollViewCell::OnDisable();
    OnReleaseSlot();
}

void CatalogueSlot::Update() {
    constexpr float DescriptionAfter = 0.3f; // seconds
    // How many pixels upwards pull the card out, and how many more it takes for each pixel sideways.
    constexpr float PullsOut = 80, SidewaysCounts = 0.1f;
    // Reduces PullsOut in a small or narrow window.
    const float smaller = std::min(object->GetInParents<UIRoot>()->PixelsPerUnit(), 1.f);
    if (!isPressed) return;
    timeDelta += Time::delta;
    if (shownTooltip.empty() && timeDelta > DescriptionAfter) shownTooltip = ShowDescription();
    auto finger = FingerOnCard();
    if (!finger) return;
    Vec2 moved = *finger - screenPos;
    // Moving 90 up and 50 sideways counts as 90 - 5 = 85 and pulls the card out, but 82 up counts
    // as 77 and does not. If smaller is 0.5, anything above 40 is enough.
    if (moved.y - std::abs(SidewaysCounts * moved.x) <= PullsOut * smaller) return;

    // Ends the press before the checks, so that one pull is handled only once, whichever way it
    // goes.
    OnReleaseSlot();
    if (!object->GetInParents<CatalogueStrip>()->IsExpanded()) return; // the catalogue is closing
    if (!CanBePlaced()) return ExplainWhyNotPlaceable();
    InputManager::Instance().SetTouchBeginValid();
    UIManager::Instance().SetTouchBegin(true);
    Vec2 pixel = GUIUtil::UIScreenPointToScreen(GUIUtil::UIWorldToUIScreenPoint(object->WorldPosition()));
    BeginPlacing({pixel.x, pixel.y, 0});
}
