// Templates that aren't in a file.
#pragma once
#include "engine/object/template.h"

// Makes LoadTemplate return this template for that name until the game ends. For tests.
void ProvideTemplate(const std::string& name, Ref<Template> provided);
