#pragma once
#include "engine/object/obj.h"
#include <string>

// What the deployment tells every client at its start: addresses and switches.
class EntryMetaInfo final : public Obj { // TODO the other values, and reading them
public:
    std::string EntryUrl;
    std::string HelpshiftEnabled;         // the stores whose players have a help desk: 8,10; empty: all
    bool CompatibilityMode = false;       // messages that this client does not know are no errors
    bool UseChinseseNLP = true;           // texts go to the regional check, not to the filter and the spam check
    int32_t NLPWebRequestTimeOuInSec = 0; // of translations; 0: none
};
