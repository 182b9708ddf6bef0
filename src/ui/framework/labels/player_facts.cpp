#include "ui/framework/labels/player_facts.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "foundation/text/format.h"
#include "protocol/money.h"
#include "state/tables/blueprint_storage.h"

namespace EngineUtil {
std::string GetPrice(int32_t hundredths) {
    return hundredths % 100 == 0 ? Format("￥{0}", hundredths / 100) : Format("￥{0:F2}", hundredths / 100.0);
}

std::string GetPrice(Ref<Blueprint::Payment> payment) { return payment ? GetPrice(payment->Price) : ""; }

std::string GetRequestForName() {
    int shortest = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::NicknameLengthMin);
    return StringUtil::GetUIString("Alert_InputNickname", std::to_string(shortest));
}

bool IsRarely(DateTime lastLogin) {
    int days = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::AttendanceComebackEventPeriodDay);
    return lastLogin + Days(days) < ServerClock->Now();
}
}
