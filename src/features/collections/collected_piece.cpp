/*
 * Looks up which items the player has ever owned and displays a single item accordingly.
 * RecordedIDs picks the list for a kind, IsRecorded searches it, and both the picture and the
 * tooltip rely on that answer.
 */
#include "features/collections/collected_piece.h"
#include "engine/object/component_type.h"
#include "protocol/artifact.h"
#include "protocol/interior.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/tooltips/text_tooltips.h"
#include "ui/framework/widget_manager.h"
#include <algorithm>

COMPONENT(CollectedPiece, Component, (), (ShowTooltip, HideTooltip))

List<int32_t> RecordedIDs(TItemType kind) {
    // A record or list that doesn't exist yet yields an empty list, so its items count as never
    // owned. Kinds other than equipment and furniture fall through to the artifacts.
    auto me = DataManager::Instance().MyAvatar;
    if (kind == TItemType::Equipment) return OrEmpty(OrNew(me->ClothRecord)->ClothList);
    if (kind == TItemType::Furniture) return OrEmpty(OrNew(me->FurnitureRecord)->FurnitureList);
    return OrEmpty(OrNew(me->ArtifactRecord)->ArtifactList);
}

// Fetches and scans the whole list on each call.
bool IsRecorded(TItem piece) { return std::ranges::count(RecordedIDs(piece.type), piece.itemRef) > 0; }

void CollectedPiece::Show(TItem piece) {
    auto view = Get<TItemView>();
    view->SetItem(piece);
    view->uiTexture->gray = IsRecorded(piece) ? 0 : 1;
    view->uiTexture->color = Color::Of(IsRecorded(piece) ? 0xFFFFFF : 0xA0A0A0);
}

void CollectedPiece::ShowTooltip() {
    TItem piece = Get<TItemView>()->Item();
    WidgetManager::Instance().Show<TooltipCollection>()->UpdateView(object, piece.Name(), IsRecorded(piece));
}

void CollectedPiece::HideTooltip() { WidgetManager::Instance().Hide(TooltipCollection::Id); }
