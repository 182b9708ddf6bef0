// Shared by all parts of the publisher's SDKs, which have one delegate each.
#pragma once
#include "engine/app/log.h"

// Sets the delegate. If it is null or there already is one, logs that and returns false.
template<class I> bool SetDelegateOnce(Ptr<I>& kept, Ptr<I> sdkDelegate) {
    if (!sdkDelegate) {
        Log::Error("[zensdk] `sdkDelegate` must not be null.");
        return false;
    }
    if (kept) {
        Log::Warning("[zensdk] Delegate has already been set.");
        return false;
    }
    kept = sdkDelegate;
    return true;
}
