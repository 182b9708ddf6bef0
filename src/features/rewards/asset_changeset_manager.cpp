#include "features/rewards/asset_changeset_manager.h"
#include "foundation/log/not_built.h"
#include "foundation/text/format.h"
#include "protocol/mail.h"

int64_t AssetChangesetManager::Fly(const char* what, int count) {
    NotBuilt(Format("flight {0} {1}", what, count));
    return ++lastFxID;
}

void AssetChangesetManager::Fly(const char* what, Ref<Orvo::RewardItem> item) { Fly(what, item->Count); }
