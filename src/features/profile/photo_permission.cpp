/*
 * Gates access to the player's pictures: a caller goes on only if this returns true, and otherwise
 * one of two prompts opens.
 */
#include "features/profile/photo_permission.h"
#include "core/locale/string_util.h"
#include "engine/object/per_game.h"
#include "platform/native/t_native_calls.h"
#include "ui/framework/popups/question_widget.h"

namespace PhotoPermission {
namespace {
struct Asked final : Obj {
    bool before = false; // the phone has asked before, which it does only once
};
}
static PerGame<Asked> asked;

bool IsGrantedOrAsk(Ptr<SceneObject> screen) {
    if (TNativeCalls::CheckStoragePermission()) return true;
    // The exchange sets the flag and yields its old value, so just the first refusal in a game
    // reaches the phone's dialog.
    if (!std::exchange(asked->before, true))
        TNativeCalls::RequestStoragePermission();
    else
        QuestionWidget::Ask(
            screen, StringUtil::GetUIString("aos_permission_notice"), TNativeCalls::OpenDeviceSettingUI);
    return false;
}
}
