// Shared by all parts of the publisher's SDKs, which have one delegate each.
#pragma once
#include "engine/app/log.h"

// Returns false and logs the reason if the delegate isn't accepted.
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
