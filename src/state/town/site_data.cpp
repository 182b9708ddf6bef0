#include "state/town/site_data.h"
#include "protocol/farm.h"
#include "protocol/table.h"
#include "protocol/town.h"

SiteData::SiteData(Ref<Blueprint::FieldSlot> slot)
    : SlotId(slot->ID), SiteRef(Row<Blueprint::Site>(slot->ReferenceID)) {}
