/*
 * Registers samples that each open one overlay through WidgetManager, so that it can be looked at
 * without playing up to the moment when the game needs it. Some overlays are shown by their string
 * name and others by their class. The finger sample is the one that goes on to use the widget it
 * gets back.
 */
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/overlays/backscreen_empty.h"
#include "ui/framework/overlays/effect_widget.h"
#include "ui/framework/overlays/finger_widget.h"
#include "ui/framework/overlays/loading_progress_widget.h"
#include "ui/framework/overlays/long_press_widget.h"
#include "ui/framework/overlays/network_alert_widget.h"
#include "ui/framework/overlays/tutorial_guide_widget.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"

SAMPLE("Backscreen") { WidgetManager::Instance().Show("Backscreen"); }

SAMPLE("BackscreenOverlay") { WidgetManager::Instance().Show("BackscreenOverlay"); }

SAMPLE("BackscreenEmpty") { WidgetManager::Instance().Show<BackscreenEmpty>(); }

SAMPLE("Effect Widget") { WidgetManager::Instance().Show<EffectWidget>(); }

// The same string as ScreenEffectWidget::Id, written out because that header isn't included here.
SAMPLE("Screen Effect Widget") { WidgetManager::Instance().Show("Screen Effect Widget"); }

// Goes through ShowUIWait, not Show, with the widget's own ID as the one that waits. The sample
// doesn't end the wait itself.
SAMPLE("Network Alert Widget") { WidgetManager::Instance().ShowUIWait(NetworkAlertWidget::Id); }

// This sample and the next show the same class. Only the argument differs: OnWidget here, InTown
// there.
SAMPLE("Touch Arrow Surface Widget") { WidgetManager::Instance().Show<ArrowWidget>(ArrowWidget::OnWidget); }

SAMPLE("Touch Arrow Back Widget") { WidgetManager::Instance().Show<ArrowWidget>(ArrowWidget::InTown); }

SAMPLE("Loading Progress Widget") { WidgetManager::Instance().Show<LoadingProgressWidget>(); }

SAMPLE("LongPress Widget") { WidgetManager::Instance().Show<LongPressWidget>(); }

SAMPLE("Tutorial Guide Widget") { WidgetManager::Instance().Show<TutorialGuideWidget>(); }

SAMPLE("Avatar Turn Guide Widget") { WidgetManager::Instance().Show("Avatar Turn Guide Widget"); }

SAMPLE("Finger Widget") {
    auto finger = WidgetManager::Instance().Show(FingerWidget::Id)->Get<FingerWidget>();
    // The finger needs a target, so the sample puts up a slot with 100 coins for it.
    finger->target = SampleThings::ShowSlot(TItem::Coins(100));
}
