/*
 * Checks that the stream of a widget's hide events reaches each subscriber and ends when the
 * widget is destroyed, and that subscribing through a pointer whose widget is gone ends at once.
 */
#include "game_test.h"
#include "ui/framework/widget_trigger_extensions.h"

using WidgetTriggers = GameTest;

TEST_F(WidgetTriggers, EndWithTheirWidget) {
    Texts heard;
    auto listen = [&](Ptr<WidgetBase> widget) {
        OnHideAsObservable(widget).Subscribe(
            nullptr, [&](auto) { heard.push_back("hidden"); }, nullptr, [&] { heard.push_back("end"); });
    };
    auto widget = SceneObject::Create("widget")->Add<WidgetBase>();
    listen(widget);
    listen(widget);
    widget->ForceHide();
    EXPECT_EQ(heard, (Texts{"hidden", "hidden"}));
    DestroyNow(widget->object);
    EXPECT_EQ(heard, (Texts{"hidden", "hidden", "end", "end"}));
    listen(widget);
    EXPECT_EQ(heard.size(), 5u) << "without a widget, it ends immediately";
}
