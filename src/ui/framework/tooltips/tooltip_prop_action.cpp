/*
 * Describes a placeable object and, in change mode, lets the player exchange it. UpdateView stores
 * the type and ID, and OnUpdateView looks up the facts, fills the rows and fits the frame. A click
 * on the exchange button closes the tooltip, finds the store's offer for this object and sends the
 * request.
 */
#include "ui/framework/tooltips/tooltip_prop_action.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "net/net_message_context.h"
#include "protocol/lookup.h"
#include "protocol/shop.h"
#include "requests/shops/theme_shop_requests.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/screen_messages.h"
#include "ui/framework/tooltips/prop_facts.h"

COMPONENT(TooltipPropAction, Tooltip, (), (OnClickExchange))

void TooltipPropAction::UpdateView(int refId, Ptr<SceneObject> pressed, IdentifierType type, bool changeMode) {
    refID = refId;
    idType = type;
    isChangeMode = changeMode;
    FillFor(pressed);
}

void TooltipPropAction::OnUpdateView() {
    if (!HasTargetOrHide()) return;
    ShowFacts(PropFacts::Of(idType, refID));
    // Must come before FitFrame, which lets the frame take touches only if it finds an active
    // button.
    exchange->SetActive(isChangeMode);
    FitFrame(frame, layout);
    PlaceBesideTarget(frame);
}

void TooltipPropAction::ShowFacts(const PropFacts& facts) {
    title->text = facts.title;
    description->text = facts.description;
    description->SetActive(!facts.description.empty());
    footprintRow->SetActive(facts.height != 0);
    footprint->text = Format("{0}X{1}", facts.width, facts.height);
    pointRow->SetActive(facts.fieldPoint != 0);
    // The sign is a separate object, so -15 shows the minus and the text 15.
    minus->SetActive(facts.fieldPoint < 0);
    points->text = ToNumberString(std::abs(facts.fieldPoint));
}

void TooltipPropAction::OnClickExchange() {
    // Clearing the target makes a second click return here, so one tooltip can't send two
    // requests.
    if (!std::exchange(target, nullptr)) return; // the tooltip is already closing
    Vec2 from = GUIUtil::UIWorldToUIScreenPoint(object->WorldPosition());
    Hide();
    // The request needs the ID of the offer, not of the object. Without an offer nothing is sent.
    auto offer = FindRow<Blueprint::ThemeShopExchange>([id = refID](auto& row) { return row.ItemID == id; });
    if (!offer) return;
    NetworkHelper::SendThemeShopExchange(offer->ID, from)->OnSuccess([] {
        TellScreen("Storage Widget", "UpdateStorageUpgrade");
    });
}
