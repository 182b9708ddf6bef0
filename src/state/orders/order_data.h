// What the player has been asked to do within a time. TODO their rows, their locks, and when they run out
#pragma once
#include "protocol/names.h"

struct TimeOrderData final : Obj {
    explicit TimeOrderData(Ref<Orvo::TimeOrder> order) : TimeOrder(std::move(order)) {}
    const Ref<Orvo::TimeOrder> TimeOrder;
};

struct WillowOrderData final : Obj {
    explicit WillowOrderData(Ref<Orvo::WillowOrder> order) : WillowOrder(std::move(order)) {}
    const Ref<Orvo::WillowOrder> WillowOrder;
};

struct FacilityAttractionData final : Obj {
    explicit FacilityAttractionData(Ref<Orvo::FacilityAttraction> attraction)
        : FacilityAttraction(std::move(attraction)) {}
    const Ref<Orvo::FacilityAttraction> FacilityAttraction;
};
