// Templates that stand in no file.
#pragma once
#include "engine/object/template.h"

// From now on LoadTemplate gives this one under that name, for the rest of the game. For tests.
void ProvideTemplate(const std::string& name, Ref<Template> provided);
