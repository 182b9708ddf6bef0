/*
 * Fills the tooltips that describe items, outdoor objects, house points and gacha turns.
 * UpdateView stores an ID or a number and fills the tooltip, and OnUpdateView looks up the rest in
 * the tables and the player's data. TooltipHouse goes on changing after that: OnUpdateState counts
 * its number up or down to the new total. TooltipGacha builds its list once, in OnSetupView.
 */
#include "ui/framework/tooltips/info_tooltips.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/object/template.h"
#include "engine/ui/grid_layout.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/gacha.h"
#include "protocol/interior.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/town/house_data.h"
#include "ui/framework/layout/t_follow_object.h"
#include "ui/framework/tooltips/prop_facts.h"

COMPONENT(TooltipActionButton, Tooltip)
COMPONENT(TooltipFurnitureItem, Tooltip, (timeOut))
COMPONENT(TooltipOutdoorProp, Tooltip, (timeOut))
COMPONENT(TooltipHouse, Tooltip)
COMPONENT(TooltipGacha, Tooltip)

void TooltipActionButton::UpdateView(Ptr<SceneObject> pressed, int refId) {
    refID = refId;
    FillFor(pressed);
}

void TooltipActionButton::OnUpdateView() {
    constexpr Vec3 BesideTarget{288, 0, 0};
    if (!HasTargetOrHide()) return;
    auto me = DataManager::Instance().MyAvatar;
    // The ID alone decides the kind of item. Crops are tried first, so a crop wins if both tables
    // have the ID.
    if (auto crop = Row<Blueprint::Crop>(refID)) {
        name->text = L10N(crop)->ExtName;
        have->text = Format("x{0}", me->Seed->FindItemByRefID(crop->ID));
        time->text = StringUtil::GetFullTimeSpanString(Minutes(crop->CoolTime));
        SetTimeVisible(true);
    } else if (auto goods = Row<Blueprint::Stuff>(refID)) {
        name->text = L10N(goods)->ExtName;
        have->text = Format("x{0}", me->Stuff->FindItemByRefID(goods->ID));
        SetTimeVisible(false);
    } else {
        // An ID in neither table leaves the texts and the position as they were.
        return;
    }
    PlaceAt(target->WorldPosition() + BesideTarget, frame);
}

// Shows or hides how long seeds take to grow. The count of the player's stock moves down to make room for it.
void TooltipActionButton::SetTimeVisible(bool shown) {
    time->SetActive(shown);
    timeText->SetActive(shown);
    // Mirrors the time's height around 0: with timeText at y = 15, haveText goes to -15. Without a
    // time it returns to the middle.
    haveText->position.y = shown ? -timeText->position.y : 0;
    have->object->position.y = haveText->position.y;
}

void TooltipFurnitureItem::UpdateView(int refId, Ptr<SceneObject> pressed) {
    refID = refId;
    target = pressed;
    Fill();
}

void TooltipFurnitureItem::OnUpdateView() {
    auto furniture = Row<Blueprint::Furniture>(refID);
    name->text = L10N(furniture)->ExtName;
    // Without a furniture row the number is not updated, so its row is hidden rather than showing
    // the previous item's points.
    pointRow->SetActive(bool(furniture));
    if (furniture) points->text = ToNumberString(furniture->InteriorPoint);
}

void TooltipOutdoorProp::UpdateView(int refId, Ptr<SceneObject> thing, IdentifierType type) {
    refID = refId;
    idType = type;
    target = thing;
    // Reuses the follower of an earlier call, so repeated calls don't add a second one.
    auto follower = GetOrAdd<TFollowObject>();
    follower->Target = thing;
    follower->height = -2;
    follower->isPositionFixed = true;
    Fill();
}

void TooltipOutdoorProp::OnUpdateView() {
    using enum IdentifierType;
    bool isDecoration = idType == Facility || idType == SpecialtyMaker || idType == FieldDeco;
    PropFacts facts = isDecoration ? PropFacts::Of(idType, refID) : PropFacts();
    name->text = facts.title;
    // The sign is dropped, so -5 and 5 both show as 5. Zero hides the row.
    points->text = ToNumberString(std::abs(facts.fieldPoint));
    pointRow->SetActive(facts.fieldPoint != 0);
}

void TooltipOutdoorProp::OnUpdateState() {
    // Lets go of the target once the time is up. The time is not checked if the target has already
    // gone.
    if (HasTargetOrHide() && !HasTimeLeftOrHide(timeOut)) target = nullptr;
}

void TooltipOutdoorProp::AfterUpdate() {
    Tooltip::AfterUpdate();
    PlaceAt(object->WorldPosition(), area); // the TFollowObject may have moved the tooltip off the screen
}

void TooltipHouse::UpdateView(int before) {
    beforePoint = before;
    Fill();
}

void TooltipHouse::OnUpdateView() {
    // The house must already hold the new total here, as the label starts at the old one and
    // counts towards this.
    afterPoint = DataManager::Instance().MyHouse->InteriorPoint;
    points->text = ToNumberString(int(beforePoint));
}

// Returns points per second. A rising number counts faster the farther it still has to go.
static double CountingSpeed(double distance) {
    // A rise of 300 starts at 1500 points per second and a rise of 50 at 250, and both slow down
    // to 50 near the end. The two formulas meet at 500 for a distance of 100. A fall has a
    // negative distance, so max picks 1: it runs at 500 from -100 downwards and at 50 above that.
    if (std::abs(distance) >= 100) return std::max(distance / 100, 1.0) * 500;
    return std::max(distance / 10, 1.0) * 50;
}

void TooltipHouse::OnUpdateState() {
    constexpr float RestTime = 0.5f;
    double distance = afterPoint - beforePoint;
    // An exact comparison works because the last step assigns afterPoint itself.
    if (distance == 0) {
        HasTimeLeftOrHide(RestTime);
        return;
    }
    double step = CountingSpeed(distance) * Time::delta;
    // From 100 to 105 with frames of 0.02 seconds, each step is 50 * 0.02 = 1, so the total is
    // reached in five frames. A step that would overshoot lands on the total.
    beforePoint = step >= std::abs(distance) ? afterPoint : beforePoint + std::copysign(step, distance);
    points->text = ToNumberString(int(beforePoint));
}

static void ShowGachaTurn(Ptr<SceneObject> slot, const Blueprint::GachaCost& cost) {
    // The name holds the ID of the turn and also supplies the number in the label.
    slot->name = std::to_string(cost.ID);
    slot->Find("Label1")->Get<TextLabel>()->text = StringUtil::GetUIString("Gacha_Turn", slot->name);
    slot->Find("Ticket")->SetActive(cost.TicketCount != 0);
    slot->Find("Ticket/Value")->Get<TextLabel>()->text = std::to_string(cost.TicketCount);
}

void TooltipGacha::OnSetupView() {
    UseBackscreen([me = Ptr(this)] { me->Hide(); }, /*dimBackground=*/false);
    auto& all = slots->Children();
    for (size_t index = 0; auto [id, cost] : Table<Blueprint::GachaCost>()) {
        // Extra slots are copied from the first, so the template needs at least one. `all` is a
        // reference and has to grow with each clone, or the next line would read past its end.
        if (index == all.size()) Clone(all.front(), slots);
        ShowGachaTurn(all[index++], *cost);
    }
    // Arranges the slots only after the last clone has been added.
    slots->Get<GridLayout>()->Reposition();
}
