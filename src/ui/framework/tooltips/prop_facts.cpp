/*
 * Looks up the texts and numbers that describe a kind of object, given its type and row ID. A
 * switch on the type picks the table to read. For some types the result holds only a localized
 * title and description. Types that go through FactsOfDecoration also get a footprint and field
 * points, and fields that no table fills stay at 0.
 */
#include "ui/framework/tooltips/prop_facts.h"
#include "protocol/artifact.h"
#include "protocol/craft.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/ranch.h"
#include "protocol/shop.h"
#include "protocol/specialty.h"
#include "protocol/table.h"
#include "protocol/town.h"

// The two overloads let FactsOfDecoration take an area in either form that the tables use. This
// one drops fractions: 2.5 becomes 2 cells.
static void SetFootprint(PropFacts& facts, const Orvo::Vector3f& area) {
    facts.width = int(area.X);
    facts.height = int(area.Y);
}

static void SetFootprint(PropFacts& facts, const Orvo::GrSize& area) {
    facts.width = area.Width;
    facts.height = area.Height;
}

template<class R> static PropFacts TextsOfRow(int refID) {
    auto texts = L10N(Row<R>(refID));
    return {.title = texts->ExtName, .description = texts->Desc};
}

template<class R> static PropFacts FactsOfDecoration(int refID) {
    PropFacts facts = TextsOfRow<R>(refID);
    auto row = Row<R>(refID);
    if (!row) return facts;
    // Without an area the width and height stay 0, which means that no footprint is shown.
    if (row->Area) SetFootprint(facts, *row->Area);
    facts.fieldPoint = row->FieldPoint;
    return facts;
}

PropFacts PropFacts::Of(IdentifierType type, int refID) {
    using enum IdentifierType;
    switch (type) {
    case Tree: return TextsOfRow<Blueprint::Tree>(refID);
    case Shop: return TextsOfRow<Blueprint::Shop>(refID);
    case Aquarium: return TextsOfRow<Blueprint::Aquarium>(refID);
    case Farm: return TextsOfRow<Blueprint::Farm>(refID);
    case Ranch: return TextsOfRow<Blueprint::Ranch>(refID);
    case Factory: return TextsOfRow<Blueprint::Factory>(refID);
    case Livestock: return TextsOfRow<Blueprint::Livestock>(refID);
    case Laboratory: return TextsOfRow<Blueprint::Laboratory>(refID);
    case CraftShop: return TextsOfRow<Blueprint::CraftShop>(refID);
    case FieldDeco:
    case NamePlate: return FactsOfDecoration<Blueprint::Artifact>(refID);
    case SpecialtyMaker: return FactsOfDecoration<Blueprint::Specialty>(refID);
    case Facility: return FactsOfDecoration<Blueprint::Facility>(refID);
    // House rows call their text Description instead of Desc, so TextsOfRow wouldn't compile for
    // them.
    case House: {
        auto texts = L10N(Row<Blueprint::House>(refID));
        return {.title = texts->ExtName, .description = texts->Description};
    }
    default: return {};
    }
}
