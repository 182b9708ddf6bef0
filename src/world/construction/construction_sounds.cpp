/*
 * Plays the sounds of a building site at a scene object, once per call and all at the same volume.
 */
#include "world/construction/construction_sounds.h"
#include "core/audio/sound_manager.h"

static void PlayAtSite(const std::string& name, Ptr<SceneObject> site) {
    SoundManager::Instance().PlayOnTarget(-1, name, /*volume=*/0.8f, /*loop=*/false, site);
}

void ConstructionSounds::PlaySite(Ptr<SceneObject> site) { PlayAtSite("3D-Construction-Select", site); }

void ConstructionSounds::PlayFanfare(Ptr<SceneObject> thing) { PlayAtSite("3D-Construction-Complete", thing); }
