#pragma once
#include "engine/object/obj.h"
#include <string>

// What the deployment tells every client at its start: addresses and switches.
class EntryMetaInfo final : public Obj { // TODO the other values, and reading them
public:
    std::string EntryUrl;
    bool CompatibilityMode = false; // messages that this client does not know are no errors
};
