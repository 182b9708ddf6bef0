#include "requests/shops/theme_shop_requests.h"
#include "foundation/log/not_built.h"
#include "foundation/text/format.h"

namespace NetworkHelper {
void SendThemeShopExchange(int exchangeRef, Vec3, Ref<GOAction<>>) { // TODO the request and its rule
    NotBuilt(Format("exchange {0} of the theme shop", exchangeRef));
}
}
