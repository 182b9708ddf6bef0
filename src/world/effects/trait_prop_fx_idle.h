// Idle effects, which a prop plays on its own. They can't start while an effect with PausesIdle is playing.
#pragma once
#include "world/effects/trait_prop_fx.h"

class ParticleSystem;

class TraitPropFXIdle : public TraitPropFX {
public:
    void PlayBaseIdle(); // does nothing while the idle effect is paused
    void OnPropFXPlay(Ptr<TraitPropFX> effect);
    void OnPropFXStop(Ptr<TraitPropFX> effect);

    void Reset() override { pauseIdle = false; }
    void OnLoadPool() override;
    void OnEnablePool() override;

protected:
    virtual void ShowBaseIdle() = 0;
    bool IsPaused() const { return pauseIdle; }

private:
    bool pauseIdle = false;
};

// Loops an idle clip. Play interrupts it with another clip. The model is posed only while the prop is visible.
class TraitPropFXAnimIdle final : public TraitPropFXIdle {
public:
    Ptr<ClipPlayer> anim;
    std::vector<ConditionalAnimClip> baseIdleClips, selectiveIdleClips;

    void Play() override;
    void Stop() override;
    void Reset() override;
    float PlaySelectiveIdle(); // returns the clip's length in seconds; 0: no clip is played
    void Awake() override;

private:
    void ShowBaseIdle() override;
    Routine StopAfter(float seconds);
};

struct ConditionalParticle {
    Ptr<ParticleSystem> ps;
    std::string selectIf;
};

// Particles that are always emitted. Set playsAtOnce=0 for them in the template.
class TraitPropFXParticleIdle final : public TraitPropFXIdle {
public:
    std::vector<ConditionalParticle> baseIdleParticles;

private:
    void ShowBaseIdle() override;
    Ptr<ParticleSystem> activePs;
};
