#pragma once
#include "world/effects/trait_prop_fx.h"

class CreatureController;

// A creature that comes out of its prop, stays for 15 seconds, and goes back in.
class TraitPropFXCreature final : public TraitPropFX {
public:
    std::string modelName, animSetName, clipStart, clipEnd;
    std::vector<std::string> clipIdles; // the first is the main idle clip

    void Play() override; // if the creature is already out, only notifies the other effects
    void Stop() override; // removes the creature immediately
    void Reset() override;

private:
    Routine Visit();
    Ptr<CreatureController> ctrl; // null unless the creature is out
};
