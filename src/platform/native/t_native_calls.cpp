#include "platform/native/t_native_calls.h"
#include "engine/device/device_info.h"

int TNativeCalls::CheckNetworkAvailable() {
    switch (ThisDevice->network()) {
    case Reachability::LocalNetwork: return 1;
    case Reachability::CarrierData: return 2;
    default: return 0;
    }
}
