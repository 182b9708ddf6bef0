// Requests that buy missing goods with crystals. The caller must take the necessary locks, and calculate the price.
#pragma once
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendBarnMaterialItemBuy(List<Ref<Orvo::MaterialItem>> lackItems, int amountOfCrystal);
Ref<NetMessageContext> SendSiloMaterialItemBuy(List<Ref<Orvo::MaterialItem>> lackItems, int amountOfCrystal);
}
