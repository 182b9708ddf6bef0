/*
 * Ties a lot to its slot and site row, and tells whether it is open by looking for the slot's ID
 * in the current town's list of opened sites.
 */
#include "state/town/site_data.h"
#include "protocol/farm.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include <algorithm>

SiteData::SiteData(Ref<Blueprint::FieldSlot> slot)
    : SlotId(slot->ID), SiteRef(Row<Blueprint::Site>(slot->ReferenceID)) {}

bool SiteData::IsOpened() const { return std::ranges::count(DataManager::Instance().Town->OpenedSiteIDs, SlotId) > 0; }
