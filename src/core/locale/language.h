#pragma once
#include "engine/object/enum_type.h"

// The languages that the game recognises. The folders with the localised tables have the same names.
NAMED_ENUM(Language, System, ko, en, zh_s, zh_t, ja, th, de, fr, tr, es, it, pt, ru, pl, nl, id, el, no, sv, tl, vi)
