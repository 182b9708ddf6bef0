#pragma once
#include "world/effects/trait_prop_fx.h"

class CreatureController;

// A creature that comes out of its prop, stays for a quarter of a minute, and goes back in.
class TraitPropFXCreature final : public TraitPropFX {
public:
    std::string modelName, animSetName, clipStart, clipEnd;
    std::vector<std::string> clipIdles; // the first is the main one

    void Play() override; // does nothing more while it is out
    void Stop() override; // it is gone at once
    void Reset() override;

private:
    Routine Visit();
    Ptr<CreatureController> ctrl; // while it is out
};
