#pragma once
#include "world/construction/constructed_object.h"

class ClipPlayer;
class Material;

// A factory in the scene. Its moving parts are below its model's child "DRT/SKEL": the clips idle01, start, produce and
// end (or lemur02 in place of the last three), a child "particle", belts, and parts with their own clips.
class FactoryObject final : public ConstructedObject {
public:
    NESTED_ENUM(animType, idle01, start, produce, end, lemur02) // the names of the clips

    // Shows the factory working or idle. Does nothing without a model, while the object is inactive, or while frozen.
    void PlayProcessAnim(bool active);
    void SetOffAim(bool frozen) { offAnim = frozen; } // while frozen, the animation doesn't change
    bool IsPlaying(animType type) const;

    void OnEnable() override;

private:
    void OnModelLoaded() override;
    void OnFreeResource() override;
    // Plays the clip from the beginning. Returns its length, or 0 if there is no such clip.
    float PlayAnim(animType type);
    Routine SyncProcessAnim();
    Routine PlayDetailParticle();
    void SetDetailParticlesActive(bool shown);
    void FindBelts();
    void SetBeltsMoving(bool active);

    Ptr<SceneObject> skeleton;
    Ptr<ClipPlayer> processAnim;
    std::vector<Ptr<SceneObject>> detailParticles; // restarted in each loop of "produce"
    std::vector<Ref<Material>> belts;              // also move while the factory is highlighted or transparent
    Ptr<Running> changingState, repeatingDetails;
    bool offAnim = false;
    bool animActive = false;  // the latest argument of PlayProcessAnim
    bool isProducing = false; // whether the clips show production, or are changing to it
};
