#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"

// A guild's emblem, made of form, colours, pattern and badge.
class GuildEmblemView final : public Component { // TODO the drawing
public:
    void UpdateView(Ref<Orvo::GuildEmblem> /*emblem*/) {}
};
