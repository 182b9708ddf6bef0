// TODO: the lessons still include it by this name; it has moved.
#pragma once
#include "ui/framework/cutscene_ui_trigger.h"
