/*
 * Keeps a saved list of unseen equipment IDs for each bag in Bags. Every change is written by
 * SaveNewList, which also flags the HUD's badges. Reads fetch the list from the local data again,
 * so there is no second copy here to keep in step.
 */
#include "ui/framework/items/new_clothes.h"
#include "features/wardrobe/cloth_bags.h"
#include "protocol/avatar.h"
#include "protocol/lookup.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "ui/framework/hud_changes.h"
#include <algorithm>

namespace NewClothes {
namespace {
struct Bag {
    Type type;
    PlayerLocalData::Key list; // the key that the bag's new clothes are saved under
};
}
static constexpr Bag Bags[] = {
    {Type::Body, PlayerLocalData::Key::List_NewBodyCloth},
    {Type::HeadAcc, PlayerLocalData::Key::List_NewHeadAcc},
    {Type::BodyAcc, PlayerLocalData::Key::List_NewBodyAcc},
};

// The type must be listed in Bags, because the search result is used directly.
static PlayerLocalData::Key KeyOf(Type type) { return std::ranges::find(Bags, type, &Bag::type)->list; }

static List<int32_t> NewList(Type type) {
    return OrEmpty(DataManager::Instance().Local->GetList<int32_t>(KeyOf(type)));
}

int CountNew(Type type) { return int(NewList(type).size()); }

// CountNew serves as the test here: a count other than 0 converts to true.
bool IsAnythingNew() { return std::ranges::any_of(Bags, CountNew, &Bag::type); }

bool IsNew(Type type, int32_t equipmentRef) { return std::ranges::count(NewList(type), equipmentRef) > 0; }

static void SaveNewList(Type type, List<int32_t> unseen) {
    DataManager::Instance().Local->SetList(KeyOf(type), unseen);
    HUDChanges->badges = true;
}

void MarkAsNew(int32_t equipmentRef) {
    auto socket = OrNew(Row<Blueprint::Equipment>(equipmentRef))->Socket;
    auto bag = std::ranges::find(Bags, socket, [](auto& known) { return ClothBags::SocketOf(known.type); });
    // The check for the end must come first, since IsNew reads from the bag that was found. An ID
    // that is already listed isn't added twice, so CountNew counts different clothes, not pieces.
    if (bag == std::end(Bags) || IsNew(bag->type, equipmentRef)) return;
    auto unseen = NewList(bag->type);
    unseen.push_back(equipmentRef);
    SaveNewList(bag->type, unseen);
}

void MarkAsSeen(Type type, int32_t equipmentRef) {
    auto unseen = NewList(type);
    erase_if(unseen, [=](int32_t other) { return other == equipmentRef; });
    SaveNewList(type, unseen);
}

void ResetNewIcon() {
    for (auto& bag : Bags) SaveNewList(bag.type, New<List<int32_t>>());
}
}
