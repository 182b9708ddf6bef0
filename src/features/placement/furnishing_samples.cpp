/*
 * Samples that show the furnishing widgets one at a time, filled with made-up player data. Each
 * one writes the state it needs into the shared MyAvatar before it opens its widget, because the
 * widgets read their content from there.
 */
#include "features/collections/furniture_category_widget.h"
#include "features/placement/indoor_buttons.h"
#include "features/placement/place_indoor_widget.h"
#include "protocol/interior.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

SAMPLE("Place Indoor Widget") {
    // Ids that leave 3 when divided by 4 get four copies, the others one: id 7 gets 4, id 8 gets
    // 1. Cards print a count only from 2 upwards, so both looks appear.
    for (auto [id, row] : Table<Blueprint::Furniture>())
        DataManager::Instance().MyAvatar->Furniture->SetCount(id, id % 4 == 3 ? 4 : 1);
    WidgetManager::Instance().Show<PlaceIndoorWidget>();
}

SAMPLE("Place Indoor Widget: empty") { WidgetManager::Instance().Show<PlaceIndoorWidget>(); }

// The mode is set after Show, so that exactly one of the two check marks is on.
SAMPLE("Furniture Mode Button") { WidgetManager::Instance().Show<FurnitureModeButton>()->SetEtcMode(false); }

SAMPLE("Furniture OnOff Button") { WidgetManager::Instance().Show<FurnitureOnOffButton>(); }

// The first set's reward has been collected, the second set is complete, and the third lacks its piano and its clock.
SAMPLE("Furniture Category Widget") {
    constexpr int32_t FirstSet = 1, WallClock = 80019, Piano = 80021;
    auto me = DataManager::Instance().MyAvatar;
    // Starts from a new record, so that the list holds only the ids added below.
    me->FurnitureRecord = New<Orvo::FurnitureRecord>();
    me->FurnitureRecord->FurnitureList = New<List<int32_t>>();
    for (auto [id, row] : Table<Blueprint::Furniture>())
        if (id != WallClock && id != Piano) me->FurnitureRecord->FurnitureList.push_back(id);
    me->FurnitureCollection = New<Orvo::FurnitureCollection>();
    me->FurnitureCollection->RewardedList = {FirstSet};
    UIManager::Instance().ChangeToGUIView<FurnitureCategoryWidget>(GUIViewOption::Default);
}
