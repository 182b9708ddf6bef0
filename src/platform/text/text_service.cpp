/*
 * Gives screens one way to translate a text and to decide whether others may read it. FilterText
 * uses either a single regional check or a spam check and a word filter that run side by side. The
 * services answer through callbacks, which write into an Outcome that the waiting routine then
 * reads.
 */
#include "platform/text/text_service.h"
#include "core/config/entry_meta_info.h"
#include "core/game/game_manager.h"
#include "core/locale/locale.h"
#include "engine/render/flat/layout.h"
#include "engine/routine/running.h"
#include "platform/text/nlp_utils.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "ui/framework/widget_manager.h"

namespace {
// Shared by reference with the callback, so the answer has a place to go for as long as the
// callback exists. isKnown tells "no answer yet" from code 0.
struct Outcome final : Obj {
    bool isKnown = false, isSpam = false;
    int64_t code = 0;
    std::string text;
};

std::string ServiceLanguage() {
    auto language = DataManager::Instance().Local->Get(PlayerLocalData::Key::Setting_Locale, "");
    if (language.empty()) language = Locale::Current()->Lang();
    return language == "zh_s" ? "zh-CN" : language == "zh_t" ? "zh-TW" : language;
}

// Until there is an entry meta, the regional check is used.
bool UsesRegionalCheck() { return !GameManager->EntryMeta || GameManager->EntryMeta->UseChinseseNLP; }

Routine CheckSpam(std::string text, Ref<Outcome> spam) {
    return NLPUtils->SpamText(text, [spam](int64_t code, float probability) {
        // A failed check has another code and so never counts as spam. Exactly 0.6 does.
        spam->isSpam = code == 0 && probability >= 0.6f;
        spam->isKnown = true;
    });
}

Action<int64_t, std::string> Into(Ref<Outcome> outcome) {
    return [outcome](int64_t code, std::string text) {
        outcome->code = code;
        outcome->text = std::move(text);
        outcome->isKnown = true;
    };
}
}

namespace StringUtil {
bool CanTranslate() { return NLPUtils->CanTranslate(); }

Routine GetTranslateString(std::string text, Action<std::string> callback) {
    auto language = ServiceLanguage();
    if (!text.empty()) YIELD(NLPUtils->Translate(gfx::WithoutMarkup(text), language, language, callback));
}

std::string GetTranslateString(std::string text) {
    auto language = ServiceLanguage();
    return text.empty() ? "" : NLPUtils->Translate(gfx::WithoutMarkup(text), language, language);
}

static Routine AskRegionalCheck(std::string text, Action<int64_t, std::string> callback) {
    auto check = New<Outcome>();
    YIELD(NLPChineseUtils->CheckText(text, Into(check)));
    // An unreachable service (-1) lets the text through as code 0.
    if (check->code == 0 || check->code == -1) {
        Call(callback, 0, check->text);
        co_return;
    }
    WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_Filter_Words");
    Call(callback, ForbiddenWords, "");
}

static Routine AskBothServices(std::string text, Action<int64_t, std::string> callback, bool isStop) {
    auto spam = New<Outcome>(), filter = New<Outcome>();
    auto spamCheck = New<Running>(CheckSpam(text, spam));
    auto filterCheck = New<Running>(NLPUtils->FilterText(text, Into(filter), isStop));
    // Spam ends the wait at once, without the filter's answer.
    while (!spam->isKnown || (!spam->isSpam && !filter->isKnown)) {
        bool goesOn = spamCheck->Step();
        // The spam check's result is stored first, so that both routines step in each round. If
        // both have ended without the awaited answers, the loop must end too.
        if (!filterCheck->Step() && !goesOn) break;
        YIELD();
    }
    if (!spam->isSpam && filter->isKnown) Call(callback, filter->code, filter->text);
}

Routine FilterText(std::string text, Action<int64_t, std::string> callback, bool isStop) {
    if (text.empty()) co_return;
    if (UsesRegionalCheck())
        YIELD(AskRegionalCheck(text, callback));
    else
        YIELD(AskBothServices(text, callback, isStop));
}

bool AlertIfForbiddenWords(int64_t code) {
    if (code != ForbiddenWords) return false;
    WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Alert_Filter_Words");
    return true;
}

Routine IsSpamText(std::string text, Action<bool> callback) {
    auto spam = New<Outcome>();
    YIELD(CheckSpam(text, spam));
    Call(callback, spam->isSpam);
}
}
