#include "platform/publisher/facebook_helper.h"
#include "core/game/game_manager.h"
#include "ui/framework/widget_manager.h"

void FacebookHelper::UpdateGUI() {
    if (!GameManager->IsTownScene()) return;
    for (auto [id, refresh] :
        {std::pair("Setting Widget", "UpdateExternalAccountButton"), std::pair("Friend Widget", "UpdateFBStatus"),
            std::pair("Friend Recommend Widget", "UpdateFBStatus"), std::pair("Mission Center Widget", "SetupView")})
        if (auto widget = WidgetManager::Instance().Find(id)) widget->Send(refresh);
}

void FacebookHelper::FBLogin() { WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_NoSocialNetwork"); }
