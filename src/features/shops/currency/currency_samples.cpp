#include "protocol/factory.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"

SAMPLE("CrystalPayment Widget") {
    auto wheat = New<Orvo::MaterialItem>();
    wheat->ItemRef = 20101;
    wheat->Count = 4;
    WidgetManager::Instance().CrystalPayment(wheat, /*onOkay=*/nullptr);
}
