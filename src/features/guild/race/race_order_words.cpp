/*
 * Translates an order's action into a text and into a shortcut to the place where it can be done.
 * Both functions read ActionParam1, whose meaning depends on the action: an item for the
 * collecting orders, an animal for WildAnimalKick. DescribeRaceOrder() puts the name into the
 * text, while GoToRaceOrderTarget() passes the number on to ShortCutHelper.
 */
#include "features/guild/race/race_order_words.h"
#include "core/locale/string_util.h"
#include "protocol/guild_race.h"
#include "protocol/quest.h"
#include "protocol/ranch.h"
#include "protocol/table.h"
#include "ui/framework/items/t_item.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_helper.h"

using Blueprint::GuildRaceOrderAction;

static bool CollectsGoods(const Blueprint::GuildRaceOrder& order) {
    return order.Action == GuildRaceOrderAction::FarmCropCollect ||
           order.Action == GuildRaceOrderAction::FactoryProductCollect ||
           order.Action == GuildRaceOrderAction::LivestockProductCollect;
}

std::string DescribeRaceOrder(const Blueprint::GuildRaceOrder& order) {
    std::string about;
    if (CollectsGoods(order))
        about = TItem{TItemType::Stuff, order.ActionParam1, 1}.Name();
    else if (order.Action == GuildRaceOrderAction::WildAnimalKick)
        about = L10N(Row<Blueprint::Animal>(order.ActionParam1))->ExtName;
    // Other actions leave `about` empty, so their texts get an empty name. A new action needs a
    // text whose key is GuildRace_ plus its name.
    return StringUtil::GetUIString("GuildRace_" + Name(order.Action), about);
}

void GoToRaceOrderTarget(const Blueprint::GuildRaceOrder& order) {
    using Way = Blueprint::QuestShortCutType;
    struct {
        GuildRaceOrderAction action;
        Way way, otherwise;
    } static constexpr ways[] = {
        {GuildRaceOrderAction::FarmCropCollect, Way::Stuff, Way::UI_Farm},
        {GuildRaceOrderAction::FactoryProductCollect, Way::Stuff, Way::UI_Factory},
        {GuildRaceOrderAction::LivestockProductCollect, Way::Stuff, Way::UI_Livestock},
        {GuildRaceOrderAction::RaftClose, Way::Raft, {}},
        {GuildRaceOrderAction::BoatSupplyDone, Way::BoatOrder, {}},
        {GuildRaceOrderAction::BoatBoxSupplyHelp, Way::UI_SocialHelp, {}},
        {GuildRaceOrderAction::RaftBoxSupplyHelp, Way::UI_SocialHelp, {}},
        {GuildRaceOrderAction::Fishing, Way::Fishing, {}},
        {GuildRaceOrderAction::WildAnimalKick, Way::Animal, {}},
        {GuildRaceOrderAction::PondFishingJoin, Way::UI_Pond, {}},
        {GuildRaceOrderAction::WildShellfishCollect, Way::WildObject, {}},
        {GuildRaceOrderAction::BoardOrderComplete, Way::BoardOrder, {}},
    };
    for (auto& entry : ways) {
        // DoShortCut() both acts and reports success, so it must come after the comparison of the
        // action. FarmCropCollect tries Stuff first and, if that fails, UI_Farm.
        if (entry.action != order.Action || ShortCutHelper::DoShortCut(entry.way, order.ActionParam1)) continue;
        // An empty `otherwise` means that there is no second way, so the alert comes at once.
        if (entry.otherwise == Way{} || !ShortCutHelper::DoShortCut(entry.otherwise, order.ActionParam1))
            WidgetManager::Instance().Alert(AlertMessageType::Info, "GuildRace_Alert_NoWay");
    }
}
