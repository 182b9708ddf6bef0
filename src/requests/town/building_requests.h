// Requests that build and upgrade shops. TODO those that add and move them, and those of the other buildings
#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendShopUpgrade(int buildingNo);
// Begins its construction. `ackHandler` follows a success, `nextFun` any answer.
void SendBeautyShopUpgrade(Action<> nextFun, Action<Orvo::BeautyShopResult> ackHandler);
void SendBeautyShopComplete(Action<> ackHandler); // which follows any answer
}
