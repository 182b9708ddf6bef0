// What a prop does by itself. It rests while the prop is touched or played with.
#pragma once
#include "world/effects/trait_prop_fx.h"

class ParticleSystem;

class TraitPropFXIdle : public TraitPropFX {
public:
    void PlayBaseIdle(); // unless it is paused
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

// A clip that plays all the time, and with Play another one in between. It is posed only while the prop is seen.
class TraitPropFXAnimIdle final : public TraitPropFXIdle {
public:
    Ptr<ClipPlayer> anim;
    std::vector<ConditionalAnimClip> baseIdleClips, selectiveIdleClips;

    void Play() override;
    void Stop() override;
    void Reset() override;
    float PlaySelectiveIdle(); // its length; 0: none is played
    void Awake() override;

private:
    void ShowBaseIdle() override;
    Routine StopAfter(float seconds);
};

struct ConditionalParticle {
    Ptr<ParticleSystem> ps;
    std::string selectIf;
};

// Particles that fly all the time. Give them playsAtOnce=0.
class TraitPropFXParticleIdle final : public TraitPropFXIdle {
public:
    std::vector<ConditionalParticle> baseIdleParticles;

private:
    void ShowBaseIdle() override;
    Ptr<ParticleSystem> activePs;
};
