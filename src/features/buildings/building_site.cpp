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
#include "ui/states/manager/ui_manager.h"

namespace {
using Order = BuildingSite::Order;

template<class Model, class Row> BuildingSite NamedSite(Ref<Model> model, Ref<Row> row) {
    BuildingSite site;
    site.name = L10N(row)->ExtName;
    site.model = model;
    return site;
}

template<class Model, class Row> BuildingSite TimedSite(Ref<Model> model, Ref<Row> row, Action<Order> send) {
    auto site = NamedSite(model, row);
    site.sendFinishNow = send;
    site.buildState = &model->BuildState;
    site.progress = model.get();
    return site;
}

BuildingSite SiteOf(Ref<FactoryData> factory) {
    return TimedSite(factory, factory->FactoryRef, [=](Order order) {
        NetworkHelper::SendFactoryCompleteNow(factory->FactoryID, factory->FactoryRef->ID, order.crystals)
            ->OnUnderflowCrystal(order.onTooFewCrystals)
            ->Then([=](std::string) { order.afterAnswer(); });
    });
}

BuildingSite SiteOf(Ref<RanchData> ranch) {
    return TimedSite(ranch, ranch->RanchRef, [=](Order order) {
        NetworkHelper::SendRanchCompleteNow(
            int(ranch->RanchID), ranch->RanchRef->ID, order.crystals, order.afterAnswer, order.onTooFewCrystals);
    });
}

BuildingSite SiteOf(Ref<FacilityData> facility) {
    auto site = TimedSite(facility, facility->FacilityRef, [=](Order order) {
        NetworkHelper::SendFacilityTimeSkip(int(facility->FacilityID), facility->FacilityRef->ID, order.crystals,
            order.afterAnswer, order.onTooFewCrystals);
    });
    site.stateAfterwards = BuildingBuildState::COMPLETEAUTO; // it still waits for its materials
    return site;
}

BuildingSite SiteOf(Ref<AquariumData> aquarium) {
    return TimedSite(aquarium, aquarium->AquariumRef, [=](Order order) {
        NetworkHelper::SendAquariumCompleteNow(
            aquarium->AquariumRef->ID, order.crystals, order.afterAnswer, order.onTooFewCrystals);
    });
}

BuildingSite SiteOf(Ref<CraftShopData> shop) {
    return TimedSite(shop, shop->CraftShopRef, [](Order order) {
        NetworkHelper::SendCraftShopCompleteNow(order.crystals, order.afterAnswer, order.onTooFewCrystals);
    });
}

BuildingSite SiteOf(Ref<LaboratoryData> laboratory) {
    return TimedSite(laboratory, laboratory->LaboratoryRef, [=](Order order) {
        NetworkHelper::SendLaboratoryCompleteNow(
            laboratory->LaboratoryRef->ID, order.crystals, order.afterAnswer, order.onTooFewCrystals);
    });
}

BuildingSite SiteOf(Ref<SlotBuildingData> dock) {
    return TimedSite(dock, dock->BuildingRef, [=](Order order) {
        NetworkHelper::SendSlotBuildingCompleteNow(
            int(dock->BuildingId.No), dock->BuildingRef->ID, order.crystals, order.afterAnswer, order.onTooFewCrystals);
    });
}

BuildingSite SiteOf(Ref<BeautyShopData> shop) { return TimedSite(shop, shop->BeautyShopRef, /*send=*/nullptr); }
BuildingSite SiteOf(Ref<HouseData> house) { return NamedSite(house, house->HouseRef); }
BuildingSite SiteOf(Ref<ShopData> shop) { return NamedSite(shop, shop->ShopRef); }

template<class Model> BuildingSite SiteIfAny(Ref<Model> model) { return model ? SiteOf(model) : BuildingSite(); }
}

BuildingSite BuildingSite::Of(InstanceID thing) {
    auto& data = DataManager::Instance();
    auto building = At(data.Buildings, thing);
    switch (thing.Type) {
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

bool BuildingSite::IsUnfinished() const {
    return progress && (progress->IsWaitForBuild() || progress->IsWaitForBuildComplete());
}

void BuildingSite::FinishNow(int crystals) const {
    if (!sendFinishNow || !model->TryLock()) return;
    *buildState = stateAfterwards;
    auto afterAnswer = [site = *this] {
        if (site.progress->IsWaitForBuild()) *site.buildState = BuildingBuildState::NONE; // refused: the work goes on
        site.model->Unlock();
    };
    sendFinishNow({crystals, afterAnswer, [] { UIManager::Instance().ShowDiamondShopWidget(); }});
}
