// The town as a whole: its sites, its other areas, its name and its sky.
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/farm.h"
#include "protocol/town.h"
#include "services/rules/people/refused_words.h"
#include "services/rules/player.h"

namespace Rules {
RULE(SiteOpen) {
    auto& town = MyTown();
    auto slot = Need(Row<Blueprint::FieldSlot>(req.FieldSlotRef), SiteResult::BadFieldSlotRef);
    Need(slot->Type == Blueprint::FieldSlotType::Site, SiteResult::BadSlotType);
    // SiteList holds the IDs of slots, not of the sites that they refer to, so both this check and
    // the later push_back use slot->ID.
    Need(!std::ranges::count(town.SiteList, slot->ID), SiteResult::AlreadyOpened);
    auto site = Row<Blueprint::Site>(slot->ReferenceID);
    Need(MyLevel() >= site->LevLimit, SiteResult::BadSlotId); // the response has no result for the level
    // Field points are a threshold here. They aren't spent, unlike the materials.
    Need(town.FieldPoint >= site->FieldPointLimit, SiteResult::UnderflowFieldPoint);
    SpendMaterials(site);
    town.SiteList.push_back(slot->ID);
    TellTown(Make<SiteChangeAdd>(slot->ID));
    AddExp(site->Exp);
    AnnounceDeed(Blueprint::AchievementAction::SiteOpen, site->ID);
}

static bool HasArea(int townRef) { return std::ranges::count(MyTown().TownRefList, townRef) > 0; }

RULE(TownAdd) {
    auto area = Need(Row<Blueprint::Town>(req.TownRef), TownResult::BadTownRef);
    Need(!HasArea(area->ID), TownResult::AlreadyAdded);
    NeedLevel(area->LevLimit);
    // Areas open in a chain: the one that this area names as its requisite must already be in the
    // town's list.
    Need(HasArea(area->RequisiteTownID), TownResult::NeedToAddRequisiteTown);
    // Just one price is charged, and coins come first. An area with 500 coins and 10 crystals
    // costs 500 coins. Tickets are used if neither of the other prices is above 0.
    if (area->PriceCoin > 0)
        Pay(Coin, area->PriceCoin);
    else if (area->PriceCrystal > 0)
        Pay(Crystal, area->PriceCrystal);
    else
        Spend(area->PriceTicket, Stock::Ticket);
    MyTown().TownRefList.push_back(area->ID);
    TellTown(Make<TownChangeAdd>(area->ID));
    Announce(AreaOpened{area->ID});
}

RULE(TownNameChange) {
    int length = CountTextCharacters(req.TownName);
    // The maximum itself is allowed: if it were 8, a name of 8 characters would pass and one of 9
    // would not.
    Need(length > 0 && length <= Constant(Blueprint::ConstantType::TownNameLengthMax), TownResult::BadTownNameLength);
    Need(IsDecent(req.TownName), TownResult::BadTownName);
    MyTown().TownName = req.TownName;
    // Unlike TellTown, this sends the change to the acting player as a notification too, instead
    // of adding it to the response.
    NotifyTown(Make<TownChangeName>(req.TownName));
}

RULE(TownDayNightStateChange) {
    MyTown().DayNightState = req.State;
    TellTown(Make<TownChangeDayNight>(req.State));
}
}
