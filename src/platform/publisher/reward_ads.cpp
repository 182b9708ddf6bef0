#include "platform/publisher/reward_ads.h"
#include "engine/object/component_type.h"

COMPONENT(RewardAds, Component)
