#pragma once
#include "engine/object/component.h"
#include "foundation/log/not_built.h"

class AttachTemplateInstance final : public Component { // TODO it makes a template below itself, once
public:
    void Spawn() { NotBuilt("AttachTemplateInstance::Spawn"); }
};
