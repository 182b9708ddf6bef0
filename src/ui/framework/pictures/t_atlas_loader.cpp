/*
 * Requests the atlas when the component awakes and drops the result, since only the loading
 * matters; an object without a SpriteView gets a warning instead.
 */
#include "ui/framework/pictures/t_atlas_loader.h"
#include "core/resources/resource_helper.h"
#include "engine/app/log.h"
#include "engine/object/component_type.h"
#include "engine/ui/element.h"

COMPONENT(TAtlasLoader, Component, (atlasName))

void TAtlasLoader::Load() {
    if (atlasName.empty()) return;
    if (Get<SpriteView>())
        ResourceHelper::GetWidgetAtlas("Atlases/" + atlasName);
    else
        Log::Warning(object->Path() + " has no sprite for the atlas " + atlasName);
}
