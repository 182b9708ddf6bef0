// What characters can show. In small letters the names are also those of the clips.
#pragma once
#include "engine/object/enum_type.h"

NAMED_ENUM(E_EMOTION_STATE, DEFAULT, SMILE, JOY, ANGRY, SAD, CONFUSION, QUESTION, BORING, PAIN, LONELINESS, YES, NO,
    LAUGHTER, ROLLING, KISS, HANDKISS, PRETTY, GREETING, BOW, FRUSTRATION, SHY, THINK, TEASE, SCARE, SURPRISE, APPLAUD,
    APOLOGY, LOVE, LIMPID, SERIOUS, GO, BLESS, CLASH)
