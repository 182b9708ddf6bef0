/*
 * Draws one card of the prop catalogue and reacts to touches on it. UpdateData takes the entry,
 * and UpdateView derives a CatalogueCard from it, draws that, and keeps the price, the obstacle
 * and the missing field points in members. The touch handlers use these members later, so they act
 * on the state that was last drawn.
 */
#include "features/placement/prop_select_slot.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "state/town/prop_manage_data.h"
#include "ui/framework/tooltips/guiding_tooltips.h"
#include "ui/framework/tooltips/tooltip_prop_action.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/placeable_kind.h"
#include "ui/states/placement/ui_state_place_outdoor.h"

COMPONENT(PropSelectSlot, CatalogueSlot, (), (OnClickSlot, OnDragOutSlot))

PropCellData::PropCellData(int index, Ref<PropInfoData> data, bool movingData) : Data(data), MovingData(movingData) {
    Index = index;
}

PropCellData::~PropCellData() = default;

void PropSelectSlot::UpdateData(Ref<IReuseCellData> cellData) {
    auto before = std::exchange(propCell, As<PropCellData>(cellData));
    // Compares the entries, not the cells around them: a new cell for the same entry leaves the
    // touch alone, while another entry or none releases it.
    if (!before || !propCell || before->Data != propCell->Data) OnReleaseSlot();
    if (propCell) UpdateView();
}

int32_t PropSelectSlot::GetRefId() const { return propCell ? propCell->Data->refId : -1; }

// ---- the view

static void ShowWithFrame(Ptr<TextLabel> label, bool shown, std::string text) {
    // The label's parent is its frame, so hiding the parent hides both together.
    label->object->Parent()->SetActive(shown);
    label->text = std::move(text);
}

// Gives the first reason that applies, in the order level, area, count limit. An empty text means
// that none of them does; missing field points aren't covered here, as they have their own
// tooltip.
static std::string ReasonNotToPlace(const CatalogueCard& card, IdentifierType type) {
    if (card.IsLockedByLevel())
        return StringUtil::GetUIString("Chinese_Action_LevelLimit", std::to_string(card.LevelLimit()));
    if (card.IsAlreadyInThisArea()) return StringUtil::GetUIString("Prop_StandsHere");
    return card.HasReachedCountLimit() ? PlaceableKind::Of(type)->LimitText(card.refId) : "";
}

void PropSelectSlot::UpdateView() {
    constexpr float Greyed = 0.9f;
    CatalogueCard card(*propCell->Data, propCell->MovingData);
    price = card.Price();
    possiblePlace = card.CanPlace();
    obstacle = ReasonNotToPlace(card, propCell->Data->idType);
    // 0 means that no field points are missing. Otherwise this is the full limit, not the
    // difference: a player with 300 of 500 points gets 500.
    requiredFieldPoints = card.LacksFieldPoints() ? card.FieldPointLimit() : 0;

    // Reaching the count limit doesn't grey the card; ShowCounts colours the number instead.
    bool isGrey = card.IsLockedByLevel() || card.IsAlreadyInThisArea();
    propName->text = card.name;
    propTexture->texture = card.picture;
    propTexture->gray = isGrey ? Greyed : 0;
    propTexture->color = Color::Of(isGrey ? 0xBDD9F0 : 0xFFFFFF);
    newView->SetActive(card.isNew);
    ShowPriceAndLimits(card);
    ShowCounts(card);
}

void PropSelectSlot::ShowPriceAndLimits(const CatalogueCard& card) {
    priceView->SetActive(card.ShowsPrice());
    priceView->Set(card.Price().Money());
    ShowWithFrame(levelLock, card.IsLockedByLevel(), StringUtil::GetLevel(card.LevelLimit()));
    ShowWithFrame(fieldPoints, card.LacksFieldPoints(), ToNumberString(card.FieldPointLimit()));
}

void PropSelectSlot::ShowCounts(const CatalogueCard& card) {
    // Shows how many stand in the field and how many are possible, such as "3 / 5".
    ShowWithFrame(
        propCount, card.ShowsCount(), ToNumberString(card.inFieldCount) + " / " + ToNumberString(card.possibleCount));
    propCount->color = Color::Of(card.HasReachedCountLimit() ? 0xFF8070 : 0xFFFFFF);
    ShowWithFrame(collected, card.storedCount > 0, ToNumberString(card.storedCount));
    ShowWithFrame(collectedLevel, card.storedLevel > 0, ToNumberString(card.storedLevel));

    multi->SetActive(propCell->MovingData);
    // The rest applies only to entries that are being moved between areas. The sprite is chosen by
    // the entry's town, so townRef 2 gives "Ground2".
    if (!propCell->MovingData) return;
    multi->spriteName = "Ground" + std::to_string(propCell->Data->townRef);
    multiCount->text = ToNumberString(card.possibleCount);
    multiLock->SetActive(card.IsAlreadyInThisArea());
}

// ---- touches

std::string PropSelectSlot::ShowDescription() {
    // An empty result says that no tooltip was opened. That is the case for a card without an
    // entry, for a warehouse, and while a TooltipPropAction is already up.
    if (!propCell || WidgetManager::Instance().IsActive(TooltipPropAction::Id)) return "";
    auto& entry = *propCell->Data;
    if (entry.idType == IdentifierType::WareHouse) return "";
    WidgetManager::Instance().Show<TooltipPropAction>()->UpdateView(
        entry.refId, object, entry.idType, /*isChangeMode=*/false);
    return TooltipPropAction::Id;
}

void PropSelectSlot::BeginPlacing(Vec3 cardPixel) {
    auto& entry = *propCell->Data;
    // The kind may place an entry as another type than the one it is listed under, so the new
    // state gets the converted type.
    IdentifierType type = PlaceableKind::Of(entry.idType)->PlacedAs(entry.refId);
    UIManager::Instance().ChangeState(New<UIStatePlaceOutdoor>(entry.refId, type, cardPixel, price, entry.propId));
}

void PropSelectSlot::ExplainWhyNotPlaceable() {
    // Without an obstacle text there is nothing to alert, so this falls back to the click, which
    // explains missing field points.
    if (obstacle.empty()) return OnClickSlot();
    WidgetManager::Instance().AlertWithString(AlertMessageType::Prohibition, obstacle);
}

void PropSelectSlot::OnClickSlot() {
    // Hides the tooltip first, so that a click on a card that lacks no points also closes one left
    // open by another card.
    OnDragOutSlot();
    if (requiredFieldPoints == 0) return;
    WidgetManager::Instance().Show<TooltipFieldPointLack>([SELF](auto tooltip) {
        tooltip->target = object;
        tooltip->limitPoint = requiredFieldPoints;
    });
}

void PropSelectSlot::OnDragOutSlot() { WidgetManager::Instance().Hide(TooltipFieldPointLack::Id); }
