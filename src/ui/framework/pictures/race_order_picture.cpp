/*
 * Chooses the picture by the kind of order: the three collecting actions get the icon of the goods
 * whose id is in ActionParam1, and other actions get the race texture named after the action.
 */
#include "ui/framework/pictures/race_order_picture.h"
#include "core/resources/resource_helper.h"
#include "protocol/guild_race.h"

Ref<gfx::Image> PictureOfRaceOrder(const Blueprint::GuildRaceOrder& order) {
    using Action = decltype(order.Action);
    bool collectsGoods = order.Action == Action::FarmCropCollect || order.Action == Action::FactoryProductCollect ||
                         order.Action == Action::LivestockProductCollect;
    return collectsGoods ? ResourceHelper::GetStuffIconTextureById(order.ActionParam1)
                         : ResourceHelper::GetGuildRaceTexture(Name(order.Action));
}
