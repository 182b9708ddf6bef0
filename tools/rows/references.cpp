#include "tools/rows/references.h"
#include <map>

namespace {
// Fields for which the functions below find no table or the wrong one. The key is Table.Field, or only Field if it is
// the same in all tables. Trailing digits in a field's name are left out. Empty: no table.
const std::map<std::string, std::string> referencesByField = {
    {"AnimalRewardSeq.NormalReward", "Stuff"},
    {"AnimalRewardSeq.SpecialReward", "Stuff"},
    {"AvatarMakeItem.ID", "Equipment"},
    {"BoatOrderReward.RewardItemId", "Stuff"},
    {"ClothCollection.Item", "Equipment"},
    {"ClothCollection.PreviewSet", "Equipment"},
    {"CraftDesign.ID", "Ticket"},
    {"CraftDesign.Material", ""},
    {"Crop.ID", "Stuff"},
    {"Dweller.DwellerOrderStuff", "Stuff"},
    {"Dweller.ID", "Npc"},
    {"Dweller.MissionID", "DwellerMission"},
    {"DwellerMission.EquipmentReward", "Equipment"},
    {"DwellerOrder.ID", "Stuff"},
    {"FactoryRecipe.ID", "Stuff"},
    {"FishingFloat.ID", "Stuff"},
    {"Flower.ID", "Stuff"},
    {"FurnitureCollection.Item", "Furniture"},
    {"House.LinoleumID", "Furniture"},
    {"House.WallPaperID", "Furniture"},
    {"Livestock.Feed", "Stuff"},
    {"Livestock.Product", "Stuff"},
    {"MainQuest.PreQuest", "MainQuest"},
    {"MultiCollect.Ticket", "Ticket"},
    {"MultiShop.ItemRef", "Ticket"},
    {"Shellfish.Reward", "Stuff"},
    {"Specialty.HanderReward", "Ticket"},
    {"Specialty.OwnerReward", "Ticket"},
    {"Tree.FruitID", "Stuff"},
    {"AttendanceStarter", "AttendanceStarter"},
    {"Body", "Equipment"},
    {"BodyAcc", "Equipment"},
    {"CostTicket", "Ticket"},
    {"Face", "Equipment"},
    {"Factory", "Factory"},
    {"Hair", "Equipment"},
    {"HeadAcc", "Equipment"},
    {"LeftHand", "Equipment"},
    {"Npc", "Npc"},
    {"RightHand", "Equipment"},
    {"ThemeShop", "ThemeShop"},
};

// Returns the table that the items of a field refer to. It is the table that the field's name contains:
// HelperTicketReward contains tickets. For other names, a MaterialItem refers to Stuff.
std::string TableOfItems(const std::string& field, const RecordType& item) {
    for (const char* table : {"Stuff", "Ticket", "Equipment", "Furniture", "Artifact", "Specialty", "HeadImageFrame"})
        if (field.find(table) != std::string::npos) return table;
    return item.ShortName() == "MaterialItem" ? "Stuff" : "";
}

// Returns the table that the field Event of a table refers to: AttendanceEvent for AttendanceEventDay.
std::string TableOfEvent(const std::string& part) {
    constexpr std::string_view event = "Event";
    size_t at = part.rfind(event);
    return at == part.npos ? "" : part.substr(0, at + event.size());
}

// Returns the table that an ID field refers to: Npc for NpcID and OpenNpcID. It is the longest part before the suffix
// that is a table's name.
std::string TableOfId(const std::string& field) {
    for (std::string suffix : {"ID", "Id", "Ref"}) {
        if (!field.ends_with(suffix)) continue;
        for (std::string name = field.substr(0, field.size() - suffix.size()); !name.empty(); name.erase(0, 1))
            if (FindRecord("Orvo.Blueprint." + name + "Table")) return name;
    }
    return "";
}
}

std::string TableReferredTo(const std::string& table, const Field& field) {
    std::string name = field.name;
    name.erase(name.find_last_not_of("0123456789") + 1);
    for (auto& known : {table + "." + name, name})
        if (auto found = referencesByField.find(known); found != referencesByField.end()) return found->second;
    if (name == "Event") return TableOfEvent(table);
    if (field.record) return field.record->Find("ItemRef") ? TableOfItems(name, *field.record) : "";
    return field.names ? "" : TableOfId(name);
}
