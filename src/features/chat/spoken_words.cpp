#include "features/chat/spoken_words.h"
#include "engine/device/culture.h"
#include "engine/device/letters.h"
#include "engine/object/obj.h"
#include "platform/text/text_service.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/script/script_manager.h"
#include "ui/framework/widget_manager.h"
#include <algorithm>

namespace SpokenWords {
namespace {
struct Verdict final : Obj {
    bool isKnown = false; // stays false if the text is spam, because then the service doesn't call back
    int64_t code = 0;
    std::string text;
};
}

static bool Differ(std::string a, std::string b) { // ignores spaces and case
    std::erase(a, ' ');
    std::erase(b, ' ');
    return !Culture::Invariant()->EqualsIgnoringCase(a, b);
}

static std::string TruncatedForChat(const std::string& text) {
    return Letters::Truncate(text, BlueprintStorage::GetConstantInt(Blueprint::ConstantType::ChatTextLengthMax));
}

Routine Check(std::string typed, Action<std::string, bool> onAllowed, Action<> onForbidden) {
    if (ScriptManager::Check("IsUseServerChatNLP", /*otherwise=*/false)) { // the server checks the text
        onAllowed(TruncatedForChat(typed), false);
        co_return;
    }
    auto verdict = New<Verdict>();
    YIELD(StringUtil::FilterText(
        typed,
        [verdict](int64_t code, std::string text) {
            verdict->isKnown = true;
            verdict->code = code;
            verdict->text = text;
        },
        /*isStop=*/false));
    if (!verdict->isKnown || verdict->code == StringUtil::ForbiddenWords) {
        WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Alert_Filter_Words");
        Call(onForbidden);
    } else if (verdict->code != 0) {
        onAllowed(TruncatedForChat(typed), false); // the check itself has failed, so the text is sent as it was typed
    } else
        onAllowed(TruncatedForChat(verdict->text), Differ(typed, verdict->text));
}
}
