/*
 * Gives a model its animation clips and fades between them. PrepareClipPlayer comes first, since
 * Play does nothing for a clip that the player doesn't hold.
 */
#include "world/creatures/animal_clips.h"
#include "core/resources/resource_helper.h"
#include "engine/animation/clip_player.h"
#include "engine/object/guard.h"
#include "engine/object/template.h"

Ptr<ClipPlayer> AnimalClips::PrepareClipPlayer(Ptr<SceneObject> model, int bundleNumber, const std::string& setName) {
    auto anim = model->GetOrAdd<ClipPlayer>();
    anim->SetEnabled(true);
    if (!anim->States().empty()) return anim;
    anim->playsAutomatically = false;
    std::string name = "Animations/" + setName;
    if (auto set = ResourceHelper::LoadTemplate(E_BUNDLE_TYPE::Animal, bundleNumber, name))
        for (auto& clip : PrototypeOf(set)->Get<ClipPlayer>()->clips) anim->AddClip(clip, clip->name);
    else
        LogException("clips", ("there is no template " + name).c_str());
    return anim;
}

float AnimalClips::Play(ClipPlayer& anim, const std::string& clipName, bool reset, float crossFadeTime) {
    auto clip = anim.State(clipName);
    if (!clip) return 0;
    anim.CrossFade(clipName, reset ? 0 : crossFadeTime);
    // A clip that doesn't loop is cut short by the fade: 2 seconds with a fade of 0.3 give 1.7, so
    // the next clip can blend in before this one stops.
    return clip->Wrap() == WrapMode::Loop ? clip->Length() : clip->Length() - crossFadeTime;
}
