/*
 * Opens the wardrobe or the closet with sample clothes. Both samples first replace the bags and
 * the closet's contents in the shared MyAvatar, because the screens read their cells from there.
 */
#include "features/wardrobe/avatar_equip_widget.h"
#include "features/wardrobe/closet_cabinet_widget.h"
#include "protocol/avatar.h"
#include "protocol/outfit.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

template<class Item> static Ref<Item> SamplePieces(int32_t equipmentRef) {
    auto item = New<Item>();
    item->EquipmentRef = equipmentRef;
    // Gives some pieces a second copy, so that cells with a count appear too: ID 8 gets 2 pieces,
    // ID 9 gets 1.
    item->ItemCount = equipmentRef % 4 == 0 ? 2 : 1;
    return item;
}

// Puts every third piece of clothing into the closet, and the others into the smallest bags.
static void DistributeSampleClothes() {
    auto me = DataManager::Instance().MyAvatar;
    me->ClothBagList.clear();
    me->ClothCabinetItemList.clear();
    for (auto [bagRef, size] : Table<Blueprint::ClothBag>()) {
        if (size->Grade != 1) continue;
        auto bag = New<Orvo::ClothBag>();
        bag->ClothBagType = size->Type;
        bag->ClothBagRef = bagRef;
        bag->ItemList = New<List<Ref<Orvo::ClothBagItem>>>();
        me->ClothBagList.push_back(bag);
        for (auto [id, row] : Table<Blueprint::Equipment>()) {
            // The closet is filled in the same pass as the bags, so a piece gets there only when
            // the bag for its socket is handled.
            if (!row->Collect || row->Socket != ClothBags::SocketOf(size->Type)) continue;
            // For example, ID 12 goes to the closet with 2 copies, and ID 13 to the bag with 1.
            if (id % 3 == 0)
                me->ClothCabinetItemList.push_back(SamplePieces<Orvo::ClothCabinetItem>(id));
            else
                bag->ItemList.push_back(SamplePieces<Orvo::ClothBagItem>(id));
        }
    }
}

SAMPLE("Avatar Equip Widget") {
    DistributeSampleClothes();
    WidgetManager::Instance().Show<AvatarEquipWidget>();
}

SAMPLE("Closet Cabinet Widget") {
    DistributeSampleClothes();
    UIManager::Instance().ChangeToGUIView<ClosetCabinetWidget>(GUIViewOption::Default);
}
