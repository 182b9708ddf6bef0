/*
 * Gives each requested flight an ID one higher than the last; the reward overload forwards the
 * item's count and discards the ID.
 */
#include "features/main_hud/asset_changeset_manager.h"
#include "foundation/format.h"
#include "foundation/not_built.h"
#include "protocol/mail.h"

int64_t AssetChangesetManager::Fly(const char* what, int count) {
    NotBuilt(Format("flight {0} {1}", what, count));
    return ++lastFxID;
}

void AssetChangesetManager::Fly(const char* what, Ref<Orvo::RewardItem> item) { Fly(what, item->Count); }
