// Shared by the samples of the guild's screens.
#pragma once
#include "protocol/names.h"

Ref<Orvo::GuildEmblem> SampleEmblem(int number);
Ref<Orvo::Guild> JoinSampleGuild(); // makes the player the master of guild 7
