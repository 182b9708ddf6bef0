#include "world/landmarks/train.h"
#include "core/resources/layer_def.h"
#include "foundation/math/math_functions.h"
#include "foundation/math/random.h"
#include "world/objects/ground_casts.h"

Vec2 Train::GetPassengerLogicPos() const {
    if (!socketObject) return {};
    return MathFunctions::GetLogicPosByPhysicPos(/*isOutdoor=*/true, socketObject->WorldPosition());
}

float Train::GetPassengerHeight() const {
    using namespace MathFunctions;
    if (!socketObject) return 0;
    return GetCharacterHeightByPhysicPos(
        /*isOutdoor=*/true, socketObject->WorldPosition(), characterSize, LayerDef::maskForTouchMove);
}

Vec2 Train::GetBoardingLogicPos() const {
    return GetPassengerLogicPos() + Vec2{Random::Range(-1.1f, 1.1f), Random::Range(2.f, 5.f)};
}
