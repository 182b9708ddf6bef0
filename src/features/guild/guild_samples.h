// What the samples of the guild's screens share.
#pragma once
#include "protocol/names.h"

Ref<Orvo::GuildEmblem> SampleEmblem(int number);
Ref<Orvo::Guild> JoinInSample(); // guild 7, as its master
