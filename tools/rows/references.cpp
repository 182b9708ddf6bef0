#include "tools/rows/references.h"
#include <map>

namespace {
// The fields whose name doesn't show the table: Table.Field, or Field for any table, without a number at the end.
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

// HelperTicketReward contains tickets. A MaterialItem is in Stuff, unless the field's name contains another table.
std::string TableOfItems(const std::string& field, const RecordType& item) {
    for (const char* table : {"Stuff", "Ticket", "Equipment", "Furniture", "Artifact", "Specialty", "HeadImageFrame"})
        if (field.find(table) != std::string::npos) return table;
    return item.ShortName() == "MaterialItem" ? "Stuff" : "";
}

// The Event of an AttendanceEventDay is an AttendanceEvent.
std::string TableOfEvent(const std::string& part) {
    constexpr std::string_view event = "Event";
    size_t at = part.rfind(event);
    return at == part.npos ? "" : part.substr(0, at + event.size());
}

// NpcID and OpenNpcID refer to an Npc: the longest part before the suffix that is a table's name.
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
