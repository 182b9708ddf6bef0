// Everything in the catalogue must exist: its name, its picture, and all that it needs in the town.
#include "built_town_test.h"
#include "core/resources/resource_helper.h"
#include "core/resources/resource_manager.h"
#include "engine/render/renderer.h"
#include "jobs/town/town_bag_jobs.h"
#include "state/town/prop_manage_data.h"
#include "ui/states/placement/placeable_kind.h"

namespace {
class PlaceableKindTest : public BuiltTownTest {};

TEST_F(PlaceableKindTest, WhateverIsOfferedHasANameAPictureAndAModel) {
    ResourceHelper::Initialize();
    ResourceManager::Instance().Activate();
    Jobs::SetFactorySkinData(nullptr); // the default skins
    // This fills the lists that the loop reads. With empty lists the loop would have nothing to
    // check and the test would pass.
    data.PropInfo->RefreshDataList();
    for (auto kind : PlaceableKind::All())
        for (auto& entry : data.PropInfo->GetPropDataList(kind->traits.type)) {
            CatalogueCard card(*entry, /*moving=*/false);
            // One test walks through the whole catalogue, so the trace tells which entry a failure
            // belongs to.
            SCOPED_TRACE(Name(entry->idType) + " " + std::to_string(entry->refId) + " " + card.name);
            EXPECT_TRUE(card.picture && !card.name.empty());
            auto thing = kind->SpawnPreview(entry->refId, {-30, 30});
            // The model is looked for only after two frames and a flush, so that one which loads
            // late isn't taken for a missing one.
            RunFrames(2);
            ResourceManager::Instance().Flush();
            EXPECT_TRUE(thing->GetSceneObject()->GetInChildren<Renderer>());
            // Errors are taken for each entry, so that they are reported under its own trace.
            EXPECT_EQ(TakeErrors(), Texts());
            kind->DespawnPreview();
        }
}
}
