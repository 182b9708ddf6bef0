// The animation curves of screens:  Tween::Scale(slot, to, 0.15f, TAnimationCurve::Load("PopupExpandScale"));
#pragma once
#include "engine/animation/curve.h"

using TAnimationCurve = Curve;
