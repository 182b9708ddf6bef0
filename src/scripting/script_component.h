#pragma once
#include "engine/object/component.h"

struct ScriptValue {
    bool isScript = false, truth = false;
};

// The script that belongs to a widget's template.
class ScriptComponent : public Component { // TODO the script host
public:
    ScriptValue Call(const std::string& /*function*/, std::initializer_list<Arg> = {}) { return {}; }
};
