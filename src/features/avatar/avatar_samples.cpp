#include "features/avatar/emotion_widget.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"

SAMPLE("Emotion Widget") { WidgetManager::Instance().Show<EmotionWidget>(); }
