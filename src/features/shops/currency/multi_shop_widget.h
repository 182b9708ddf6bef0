#pragma once
#include "protocol/names.h"
#include "ui/framework/popups/popup_base_type1.h"

// Sells coins, crystals, hearts, tickets and roses. The UIManager opens it.
class MultiShopWidget final : public PopupBaseType1 { // TODO the tabs and their offers
public:
    static constexpr char Id[] = "Multi Shop Widget";
    Blueprint::MultiShopType shopType = {};
    Blueprint::TicketShopType ticketShopType = {};

    void SetTab(Blueprint::MultiShopType shop, Blueprint::TicketShopType tickets) {
        shopType = shop;
        ticketShopType = tickets;
    }
};
