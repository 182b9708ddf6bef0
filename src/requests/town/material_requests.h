// Requests that buy missing goods for crystals. The caller has locked what it must, and worked out the price.
#pragma once
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendBarnMaterialItemBuy(List<Ref<Orvo::MaterialItem>> lackItems, int amountOfCrystal);
Ref<NetMessageContext> SendSiloMaterialItemBuy(List<Ref<Orvo::MaterialItem>> lackItems, int amountOfCrystal);
}
