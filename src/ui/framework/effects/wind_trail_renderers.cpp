/*
 * The clip's name comes from TypeName, so a new kind of gust needs a class, its COMPONENT line and
 * a clip of that name.
 */
#include "ui/framework/effects/wind_trail_renderers.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"

COMPONENT(WindTrailRenderer, Component)
COMPONENT(WindTrailRendererA01, WindTrailRenderer)
COMPONENT(WindTrailRendererB01, WindTrailRenderer)
COMPONENT(WindTrailRendererC01, WindTrailRenderer)

void WindTrailRenderer::Start() {
    Component::Start();
    Get<ClipPlayer>()->Play(TypeName());
}
