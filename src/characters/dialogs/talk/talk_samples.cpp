#include "core/locale/string_util.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"

SAMPLE("Bubble Widget") {
    WidgetManager::Instance().SayBubble(/*speaker=*/nullptr, StringUtil::GetAppUIString("S1_Laura_Reception_1_5"),
        Pivot::Bottom, /*offset=*/{}, /*timeOut=*/0, Color());
}
