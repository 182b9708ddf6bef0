#pragma once
#include "world/construction/constructed_object.h"

class ClipPlayer;
class Material;

// A factory in the scene. What moves while it works lies below its model's child "DRT/SKEL": the clips idle01, start,
// produce and end (or lemur02 for all of them), a child "particle", belts, and parts with clips of their own.
class FactoryObject final : public ConstructedObject {
public:
    NESTED_ENUM(animType, idle01, start, produce, end, lemur02) // the names of the clips

    // Shows it at work or at rest. Does nothing without a model, while it is off, and while it is frozen.
    void PlayProcessAnim(bool active);
    void SetOffAim(bool frozen) { offAnim = frozen; } // what it shows goes on
    bool IsPlaying(animType type) const;

    void OnEnable() override;

private:
    void OnModelLoaded() override;
    void OnFreeResource() override;
    float PlayAnim(animType type); // from its beginning; gives its length, 0 when there is no such clip
    Routine FollowProcessState();
    Routine PlayDetailParticle();
    void ShowDetailParticles(bool shown);
    void FindBelts();
    void RunBelts(bool active);

    Ptr<SceneObject> skeleton;
    Ptr<ClipPlayer> processAnim;
    std::vector<Ptr<SceneObject>> detailParticles; // they begin anew with each round of "produce"
    std::vector<Ref<Material>> belts;              // run also while the factory is highlighted or see-through
    Ptr<Running> changingState, repeatingDetails;
    bool offAnim = false;
    bool animActive = false;  // as it was last told
    bool isProducing = false; // what the clips show, or are on their way to
};
