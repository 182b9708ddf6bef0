#include "requests/town/building_requests.h"
#include "foundation/log/not_built.h"
#include "foundation/text/format.h"
#include "net/net_message_context.h"

// TODO these requests and their rules
namespace NetworkHelper {
Ref<NetMessageContext> SendShopUpgrade(int buildingNo) {
    NotBuilt(Format("upgrade of shop {0}", buildingNo));
    return New<NetMessageContext>();
}

void SendBeautyShopUpgrade(Action<>, Action<Orvo::BeautyShopResult>) { NotBuilt("upgrade of the beauty shop"); }
void SendBeautyShopComplete(Action<>) { NotBuilt("completion of the beauty shop"); }
}
