/*
 * Logs finished factories, which are also reported to the publisher as construction, and the
 * removal of trees, where one call can cover many.
 */
#include "platform/eventlog/production_events.h"
#include "platform/publisher/zentro_adapter.h"
#include "protocol/list_search.h"

namespace Analytics {
void OnFactoryComplete(int32_t factoryRef, Ref<NonAssetArgs> nonAssets) {
    ActionLog(Source::FactoryComplete).Tag(Key::FactoryRef, factoryRef).OnNonAssetChanged(nonAssets);
    ZentroAdapter::TraceFactoryConstruction(Name(Source::FactoryComplete), factoryRef);
}

void OnFactoryCompleteNow(int32_t factoryRef, Ref<EventLogArgs> args) {
    ActionLog(Source::FactoryCompleteNow).Tag(Key::FactoryRef, factoryRef).OnEventLogArgs(args);
    ZentroAdapter::TraceFactoryConstruction(Name(Source::FactoryCompleteNow), factoryRef);
}

void OnTreeRemove(List<int32_t> treeRefs, List<Ref<Orvo::BarnChangeBase>> barn) {
    std::vector<EventPairs> trees;
    // Each ref gets its own set of pairs, so refs 7 and 9 give two sets in one Record call. The
    // barn change is passed once for all of them.
    for (int32_t ref : OrEmpty(treeRefs)) trees.push_back({{Key::TreeRef, ref}});
    ActionLog(Source::TreeRemove).Record({}, trees).OnBarnChanged(barn);
}
}
