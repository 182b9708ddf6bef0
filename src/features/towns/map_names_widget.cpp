#include "features/towns/map_names_widget.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "engine/ui/element.h"
#include "ui/framework/gui_util.h"
#include "world/cached_scene_objects.h"

COMPONENT(MapNamesWidget, PopupBaseType0)
COMPONENT(MapName, Component, (place))

void MapNamesWidget::FollowPlaces() {
    auto ground = GameManager->Scene ? GameManager->Scene->Ground : nullptr; // a sample has none
    for (auto& label : viewTransform->Children()) {
        auto place = ground ? ground->Find(label->Get<MapName>()->place) : nullptr;
        if (!ground) continue;
        Vec2 point = place ? GUIUtil::TownWorldToUIScreenPoint(place->WorldPosition()) : Vec2{};
        label->position = {point.x, point.y, 0};
        Vec3 size = label->Get<SpriteView>()->size;
        label->SetActive(place && GUIUtil::KeepOnScreen(label->position, {size.x, size.y}) == label->position);
    }
}
