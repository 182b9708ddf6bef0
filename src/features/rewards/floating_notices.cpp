/*
 * Fills a reusable notice with a player's name and plays its animation from the start. The
 * PlayWithMsg functions choose a string ID and hand it to the shared Play, which also borrows the
 * background fitting and lifetime of FloatingMessage.
 */
#include "features/rewards/floating_notices.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween_player.h"
#include "features/rewards/floating_message.h"
#include "state/data_manager.h"
#include "state/town/resident_data.h"

COMPONENT(FloatingNotice, WidgetBase)
COMPONENT(FloatingFollower, FloatingNotice)
COMPONENT(FloatingVisitor, FloatingNotice)

void FloatingNotice::Play(const std::string& stringID, const std::string& userName) {
    messageLabel->text = StringUtil::GetUIString(stringID, "[00b080]" + userName + "[-]");
    FloatingMessage::FitBackground(background, messageLabel);
    // The tweens may have finished with the previous notice, so each is rewound before it plays.
    for (auto& tween : object->GetAllInChildren<TweenPlayer>()) {
        tween->ResetToBeginning();
        tween->PlayForward();
    }
    HideAfter(FloatingMessage::Lifetime);
}

// Leaving is tested first, so an owner who leaves gets the ordinary leave notice. While no
// resident is loaded, an arrival counts as a visitor.
void FloatingVisitor::PlayWithMsg(std::string userName, int64_t avatarId, bool isLeave) {
    auto owner = DataManager::Instance().Resident;
    if (isLeave)
        Play("Visitor_LeaveNotice", userName);
    else
        Play(owner && owner->ID == avatarId ? "Visitor_OwnerNotice" : "Visitor_JoinNotice", userName);
}
