// Facts about payments and players that several screens show.
#pragma once
#include "engine/object/date_time.h"
#include "engine/object/scene_object.h"
#include "protocol/names.h"
#include <string>

namespace EngineUtil {
std::string GetPrice(int32_t hundredths);              // 650: ￥6.50, 600: ￥6
std::string GetPrice(Ref<Blueprint::Payment> payment); // empty if `payment` is null
std::string GetNameLengthHint();                       // states the minimum length of a player's name
bool IsRarely(DateTime lastLogin); // true: the player was away for so long that a return counts as a comeback
}

namespace FameGrades {
int PaymentBonusPercent(int32_t fameRef); // extra crystals with a purchase, as a percentage
// Shows as many icons as the grade of fame has. `size` is the end of the sprite's name: "_30" or "_50".
void ShowIcons(Ptr<SceneObject> icons, int32_t fameRef, const char* size);
}
