#pragma once
#include "engine/object/component.h"
#include "engine/script/script_value.h"

// The script that belongs to a widget's template.
class ScriptComponent : public Component { // TODO the script host
public:
    ScriptValue Call(const std::string& /*function*/, const ScriptArgs& = {}) { return {}; }
};
