/*
 * Turns amounts and table rows into what screens show: prices, the hint for a nickname's length,
 * the test for a comeback, and the bonus and icons of a grade of fame. The functions keep no state
 * between calls.
 */
#include "ui/framework/labels/player_facts.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/parse.h"
#include "engine/ui/element.h"
#include "engine/ui/grid_layout.h"
#include "foundation/text/format.h"
#include "protocol/achievement.h"
#include "protocol/lookup.h"
#include "protocol/money.h"
#include "protocol/table.h"
#include "state/tables/blueprint_storage.h"

namespace EngineUtil {
std::string GetPrice(int32_t hundredths) {
    // The decimals appear only when there is a fraction. Dividing by 100.0 keeps it: 1250 gives
    // 12.50, where an integer division would give 12.
    return hundredths % 100 == 0 ? Format("￥{0}", hundredths / 100) : Format("￥{0:F2}", hundredths / 100.0);
}

std::string GetPrice(Ref<Blueprint::Payment> payment) { return payment ? GetPrice(payment->Price) : ""; }

std::string GetNameLengthHint() {
    int shortest = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::NicknameLengthMin);
    return StringUtil::GetUIString("Alert_InputNickname", std::to_string(shortest));
}

bool IsRarely(DateTime lastLogin) {
    int days = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::AttendanceComebackEventPeriodDay);
    // With a period of 14 days, a login 15 days ago counts, but one exactly 14 days ago doesn't.
    return lastLogin + Days(days) < ServerClock->Now();
}
}

int FameGrades::PaymentBonusPercent(int32_t fameRef) {
    auto bonus = FindRow<Blueprint::FamePaymentBonus>([=](auto& row) { return row.Fame == fameRef; });
    return bonus ? bonus->Percent : 0;
}

void FameGrades::ShowIcons(Ptr<SceneObject> icons, int32_t fameRef, const char* size) {
    auto fame = Row<Blueprint::Fame>(fameRef);
    int count = 0;
    // Without a row the count stays 0, which hides all icons.
    if (fame) Parse(fame->IconCount, count);
    for (int shown = 0; auto& icon : icons->Children()) {
        icon->SetActive(shown++ < count);
        if (fame) icon->Get<SpriteView>()->spriteName = fame->FameIcon + size;
    }
    icons->Get<GridLayout>()->Reposition();
}
