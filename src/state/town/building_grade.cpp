/*
 * Copies table rows of four kinds of building into one structure, so that a caller can show a
 * grade without knowing its row type. Of picks the table by kind; GradeOf turns a null row into
 * nullopt, lets CommonGradeOf fill the shared fields, and adds what is special to that kind.
 * NextOf starts from the present grade, finds the row that follows it and sends it through GradeOf
 * too, so a missing next row also ends as nullopt.
 */
#include "state/town/building_grade.h"
#include "protocol/factory.h"
#include "protocol/fish.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "protocol/shop.h"
#include "protocol/town.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_helper.h"
#include "state/data_manager.h"

template<class R> static BuildingGrade CommonGradeOf(Ref<R> row) {
    BuildingGrade told;
    told.id = row->ID;
    told.grade = row->Grade;
    told.name = L10N(row)->ExtName;
    told.bundleNumber = row->BundleNumber;
    told.levLimit = row->LevLimit;
    // Which fields a row type has is decided at compile time: if it lacks the field that is asked
    // for, the block is left out and the defaults of BuildingGrade stay.
    if constexpr (requires { row->Exterior; }) {
        told.icon = row->Exterior;
        told.description = L10N(row)->Desc;
    }
    if constexpr (requires { row->Dummy; }) {
        told.isBroken = row->Dummy;
        told.questLimit = row->QuestLimit;
    }
    if constexpr (requires { row->Price; }) told.price = row->Price;
    // Material slots that are null or have ItemRef 0 don't get into the list.
    if constexpr (requires { row->Material1; })
        for (auto& material : {row->Material1, row->Material2, row->Material3})
            if (material && material->ItemRef != 0) told.materials.push_back(material);
    return told;
}

static std::optional<BuildingGrade> GradeOf(Ref<Blueprint::House> row) {
    if (!row) return std::nullopt;
    constexpr std::string_view roomPrefix = "Room_Interior_";
    auto told = CommonGradeOf(row);
    told.icon = row->Name;
    told.description = L10N(row)->Description;
    // "Room_Interior_8x8" would become "8x8"; a name without the prefix is kept whole.
    told.roomSize = row->InteriorName.substr(row->InteriorName.starts_with(roomPrefix) ? roomPrefix.size() : 0);
    return told;
}

static std::optional<BuildingGrade> GradeOf(Ref<Blueprint::Shop> row) {
    if (!row) return std::nullopt;
    auto told = CommonGradeOf(row);
    told.stands = std::to_string(row->StandCount);
    return told;
}

static std::optional<BuildingGrade> GradeOf(Ref<Blueprint::Aquarium> row) {
    if (!row) return std::nullopt;
    auto told = CommonGradeOf(row);
    told.riverFish = std::to_string(row->RiverFishTank);
    told.seaFish = std::to_string(row->SeaFishTank);
    return told;
}

static std::optional<BuildingGrade> GradeOf(Ref<Blueprint::BeautyShop> row) {
    return row ? std::optional(CommonGradeOf(row)) : std::nullopt;
}

std::optional<BuildingGrade> BuildingGrade::Of(IdentifierType kind, int32_t refID) {
    switch (kind) {
    case IdentifierType::House: return GradeOf(Row<Blueprint::House>(refID));
    case IdentifierType::Shop: return GradeOf(Row<Blueprint::Shop>(refID));
    case IdentifierType::Aquarium: return GradeOf(Row<Blueprint::Aquarium>(refID));
    case IdentifierType::BeautyShop: return GradeOf(Row<Blueprint::BeautyShop>(refID));
    default: return std::nullopt;
    }
}

template<class R> static Ref<R> NextOfGroup(Ref<R> row) {
    // Grades are matched by number, so a gap in a group ends the search: after grade 2, only grade
    // 3 will do.
    return FindRow<R>([&](const R& other) { return other.GroupID == row->GroupID && other.Grade == row->Grade + 1; });
}

std::optional<BuildingGrade> BuildingGrade::NextOf(IdentifierType kind, int32_t refID) {
    auto present = Of(kind, refID);
    if (!present) return std::nullopt;
    switch (kind) {
    case IdentifierType::House: return GradeOf(DataHelper::GetNextGradeHouse(present->grade));
    case IdentifierType::Shop:
        // The row exists here, because Of has just found it by the same ID.
        return GradeOf(DataHelper::GetNextGradeShop(Row<Blueprint::Shop>(refID)->ShopType, present->grade));
    case IdentifierType::Aquarium: return GradeOf(NextOfGroup(Row<Blueprint::Aquarium>(refID)));
    // Only BeautyShop gets here, as Of has returned nullopt for the other kinds.
    default: return GradeOf(NextOfGroup(Row<Blueprint::BeautyShop>(refID)));
    }
}

bool BuildingGrade::IsLevelReached() const { return DataManager::Instance().MyAvatar->Level >= levLimit; }

bool BuildingGrade::IsRequiredQuestDone(int32_t mainQuestRef) const {
    // Relies on quest IDs rising in the order of play. With a limit of 30, quest 30 is still in
    // progress and fails, 31 passes, and 0 fails.
    return questLimit < 1 || mainQuestRef > questLimit;
}
