/*
 * Defines samples that open three avatar panels on their own; the beauty shop's sample first sets
 * 87 hearts, so that its heart prices have a balance to meet.
 */
#include "features/avatar/avatar_change_widget.h"
#include "features/avatar/beauty_shop_widget.h"
#include "features/avatar/emotion_widget.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"

SAMPLE("Emotion Widget") { WidgetManager::Instance().Show<EmotionWidget>(); }
SAMPLE("Beauty Shop Widget") {
    SampleThings::SetOwnedCount(TItem::Hearts(87));
    WidgetManager::Instance().Show<BeautyShopWidget>();
}
SAMPLE("Avatar Change Widget") { WidgetManager::Instance().Show<AvatarChangeWidget>(); }
