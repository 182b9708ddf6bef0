// What all parts of the publisher's SDKs do with those who want their answers.
#pragma once
#include "engine/app/log.h"

// False: it was not taken, and the log says why.
template<class I> bool KeepFirstDelegate(Ptr<I>& kept, Ptr<I> sdkDelegate) {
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
