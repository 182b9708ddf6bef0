// The image of a task in the guild race.
#pragma once
#include "protocol/names.h"

namespace gfx {
class Image;
}

Ref<gfx::Image> PictureOfRaceOrder(const Blueprint::GuildRaceOrder& order); // shows the goods to collect or the action
