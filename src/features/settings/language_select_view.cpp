/*
 * Creates a row for each language while the grid is empty, and afterwards only updates the
 * existing rows. A tap changes just `selectedLang`; nothing is saved until AskToChange gets a Yes.
 * RestartIn then stores the language, waits for pending responses, drops data loaded so far and
 * goes back to the frontend menu.
 */
#include "features/settings/language_select_view.h"
#include "core/locale/locale.h"
#include "core/locale/string_util.h"
#include "core/resources/dialog_storage.h"
#include "engine/object/component_type.h"
#include "features/settings/flag_slot.h"
#include "jobs/session/scene_helper.h"
#include "net/network_manager.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "state/social/ranking_list_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/popups/message_widget.h"

COMPONENT(LanguageSelectView, Component, (flagTemplate, onClickLanguage, isShowLocalText))

using LanguageKey = PlayerLocalData::Key;

void LanguageSelectView::Start() {
    Component::Start();
    if (orgLang.empty()) orgLang = Locale::Current()->Lang();
    UpdateLanguageView();
}

void LanguageSelectView::UpdateLanguageView() {
    selectedLang = orgLang;
    // This is a reference to the grid's children, so the loop at the end also reaches rows that
    // are created in between.
    auto& rows = languageListGrid->object->Children();
    if (rows.empty()) {
        auto languages = Locale::GetSupportedLanguagesInSetting();
        std::vector<std::string> names;
        for (auto language : languages) names.push_back(Name(language));
        // Moves the current language to the front and keeps the order of the others: A, B, C with
        // B as the current one become B, A, C.
        std::ranges::stable_partition(names, [&](auto& name) { return name == orgLang; });
        // The object's name holds the language's name. The loop below reads it from there, also on
        // later calls.
        for (auto& name : names) Instantiate(flagTemplate, languageListGrid->object)->name = name;
        languageListGrid->Reposition();
    }
    for (auto& row : rows)
        row->Get<FlagSlot>()->UpdateView(row->name, isShowLocalText ? "Local_Language_" : "Language_",
            row->name == orgLang, [SELF](std::string flag) { OnClickLanguage(flag); });
}

void LanguageSelectView::OnClickLanguage(const std::string& flag) {
    // A tap on the current language is stored too. It takes back an earlier choice, so
    // HasChosenAnother returns false again.
    selectedLang = flag;
    if (flag != orgLang) Call(onClickLanguage);
}

// Restarts the game in this language, once the responses to all pending requests have arrived. Otherwise, the town on
// the server might lack the player's last changes.
static void RestartIn(const std::string& language) {
    auto local = DataManager::Instance().Local;
    local->Delete(LanguageKey::ChatChannel);
    local->Set(LanguageKey::Setting_Locale, language);
    // Saved before the wait, so the choice doesn't depend on when the responses arrive.
    local->Save();
    NetworkManager::Instance().RunAfterResponses([] {
        // The old data is dropped before the scene changes, so that the menu doesn't start with
        // it.
        BlueprintStorage::Reset();
        DialogStorage::Instance().Reset();
        DataManager::Instance().Ranking = New<RankingListData>(); // the old one contains names in the old language
        NetworkManager::Instance().CloseTownServer();
        SceneHelper::BackToFrontendMenu();
    });
}

void LanguageSelectView::AskToChange(Action<bool> onAnswer) {
    std::string question =
        StringUtil::GetUIString("Language_Change") + "\n\n" + StringUtil::GetUIString("Language_" + selectedLang);
    // The language is copied when the question is asked. A restart thus uses the one named in the
    // question, even if `selectedLang` changes meanwhile.
    MessageWidget::Ask(/*title=*/"", question, [=, language = selectedLang](MessageWidget::Result answer) {
        bool changes = answer == MessageWidget::Result::Yes;
        // This comes before RestartIn so that the wait for responses includes requests sent by
        // `onAnswer`.
        Call(onAnswer, changes);
        if (changes) RestartIn(language);
    });
}
