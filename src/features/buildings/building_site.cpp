/*
 * Turns a thing in the town that can be under construction into one uniform BuildingSite. Of looks
 * up the model, and an overload of SiteOf fills in its name and, for timed work, pointers into the
 * model and the request that buys the remaining time. FinishNow then takes the model's lock and
 * hands that request to RequestEnd, which shows the result before the server answers and puts the
 * scaffold back on failure. Houses and shops get only a name and a model, so RequestEnd, which
 * writes through buildState, must not be called on them.
 */
#include "features/buildings/building_site.h"
#include "net/net_message_context.h"
#include "protocol/craft.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/fish.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "protocol/ranch.h"
#include "protocol/shop.h"
#include "protocol/town.h"
#include "requests/production/factory_requests.h"
#include "requests/production/ranch_requests.h"
#include "requests/town/aquarium_requests.h"
#include "requests/town/building_requests.h"
#include "requests/town/facility_requests.h"
#include "state/data_manager.h"
#include "state/production/facility_data.h"
#include "state/production/factory_data.h"
#include "state/production/ranch_data.h"
#include "state/town/aquarium_data.h"
#include "state/town/house_data.h"
#include "state/town/shop_data.h"
#include "ui/states/screens/currency_shops.h"

namespace {
template<class Model, class Row> BuildingSite NamedSite(Ref<Model> model, Ref<Row> row) {
    BuildingSite site;
    site.name = L10N(row)->ExtName;
    site.model = model;
    return site;
}

// The model must have a BuildState and derive from Construction, because the site points at both.
// These raw pointers are usable only while the model lives, so they travel together with the
// site's Ref to it.
template<class Model, class Row, class F> BuildingSite TimedSite(Ref<Model> model, Ref<Row> row, F sendFinishNow) {
    auto site = NamedSite(model, row);
    site.sendFinishNow = sendFinishNow;
    site.buildState = &model->BuildState;
    site.progress = model.get();
    return site;
}

BuildingSite SiteOf(Ref<FactoryData> factory) {
    return TimedSite(factory, factory->FactoryRef, [=](int crystals) {
        return NetworkHelper::SendFactoryCompleteNow(factory->FactoryID, factory->FactoryRef->ID, crystals);
    });
}

BuildingSite SiteOf(Ref<RanchData> ranch) {
    return TimedSite(ranch, ranch->RanchRef, [=](int crystals) {
        return NetworkHelper::SendRanchCompleteNow(int(ranch->RanchID), ranch->RanchRef->ID, crystals);
    });
}

BuildingSite SiteOf(Ref<FacilityData> facility) {
    auto site = TimedSite(facility, facility->FacilityRef, [=](int crystals) {
        return NetworkHelper::SendFacilityTimeSkip(int(facility->FacilityID), facility->FacilityRef->ID, crystals);
    });
    site.stateAfterwards = BuildingBuildState::COMPLETEAUTO; // the scaffold stays until the materials are supplied
    return site;
}

BuildingSite SiteOf(Ref<AquariumData> aquarium) {
    return TimedSite(aquarium, aquarium->AquariumRef,
        [=](int crystals) { return NetworkHelper::SendAquariumCompleteNow(aquarium->AquariumRef->ID, crystals); });
}

BuildingSite SiteOf(Ref<CraftShopData> shop) {
    return TimedSite(shop, shop->CraftShopRef, NetworkHelper::SendCraftShopCompleteNow);
}

BuildingSite SiteOf(Ref<LaboratoryData> laboratory) {
    return TimedSite(laboratory, laboratory->LaboratoryRef, [=](int crystals) {
        return NetworkHelper::SendLaboratoryCompleteNow(laboratory->LaboratoryRef->ID, crystals);
    });
}

BuildingSite SiteOf(Ref<SlotBuildingData> dock) {
    return TimedSite(dock, dock->BuildingRef, [=](int crystals) {
        return NetworkHelper::SendSlotBuildingCompleteNow(int(dock->BuildingId.No), dock->BuildingRef->ID, crystals);
    });
}

BuildingSite SiteOf(Ref<BeautyShopData> shop) {
    // With no request set, FinishNow returns before it locks anything. The pointers are still
    // filled in, so IsUnfinished and RequestEnd work as for the other timed kinds.
    return TimedSite(shop, shop->BeautyShopRef, /*sendFinishNow=*/nullptr);
}
BuildingSite SiteOf(Ref<HouseData> house) { return NamedSite(house, house->HouseRef); }
BuildingSite SiteOf(Ref<ShopData> shop) { return NamedSite(shop, shop->ShopRef); }

// The static type of the model selects the overload of SiteOf, so a new kind needs its own
// overload as well as a case in Of. A null model gives an empty site, whose IsUnfinished is false.
template<class Model> BuildingSite SiteIfAny(Ref<Model> model) { return model ? SiteOf(model) : BuildingSite(); }
}

BuildingSite BuildingSite::Of(InstanceID thing) {
    auto& data = DataManager::Instance();
    auto building = At(data.Buildings, thing);
    switch (thing.Type) {
    // Factories, ranches and facilities are looked up in their own collections by number alone.
    // The other kinds come from Buildings under the full ID, and are then cast to the type that
    // selects their overload.
    case IdentifierType::Factory: return SiteIfAny(At(data.Factories, thing.No));
    case IdentifierType::Ranch: return SiteIfAny(At(data.Ranches, thing.No));
    case IdentifierType::Facility: return SiteIfAny(At(data.Facilities, thing.No));
    case IdentifierType::Aquarium: return SiteIfAny(As<AquariumData>(building));
    case IdentifierType::CraftShop: return SiteIfAny(As<CraftShopData>(building));
    case IdentifierType::Laboratory: return SiteIfAny(As<LaboratoryData>(building));
    case IdentifierType::SlotBuilding: return SiteIfAny(As<SlotBuildingData>(building));
    case IdentifierType::BeautyShop: return SiteIfAny(As<BeautyShopData>(building));
    case IdentifierType::House: return SiteIfAny(As<HouseData>(building));
    case IdentifierType::Shop: return SiteIfAny(As<ShopData>(building));
    default: return {};
    }
}

bool BuildingSite::IsUnfinished() const { return progress && progress->IsUnfinished(); }

Ref<NetMessageContext> BuildingSite::RequestEnd(
    BuildingBuildState shown, const Fn<Ref<NetMessageContext>()>& send) const {
    *buildState = shown;
    // Copies the whole site, because a caller such as UnderconstructionWidget uses a temporary
    // one, which is gone before the response arrives.
    auto workGoesOn = [site = *this] { *site.buildState = BuildingBuildState::NONE; };
    return send()->Unlock(model)->OnFailure(workGoesOn);
}

void BuildingSite::FinishNow(int crystals) const {
    // The request must be tested before the model: an empty site has neither, so TryLock would be
    // called on null.
    if (!sendFinishNow || !model->TryLock()) return;
    RequestEnd(stateAfterwards, [send = sendFinishNow, crystals] { return send(crystals); })->OnUnderflowCrystal([] {
        Screens::ShowDiamondShopWidget();
    });
}
