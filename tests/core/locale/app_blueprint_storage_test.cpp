/*
 * Checks the texts that are built into the application. AppBlueprintStorage must be loaded once,
 * and then answers in the language of the current Locale. A missing text comes back as its own
 * key, which is how the first test detects gaps.
 */
#include "core/config/system_result_code.h"
#include "core/locale/app_blueprint_storage.h"
#include "core/locale/locale.h"
#include "game_test.h"

using AppBlueprints = GameTest;

TEST_F(AppBlueprints, HaveATextForEveryFailureInEveryLanguage) {
    auto& texts = AppBlueprintStorage::Instance();
    texts.Load();
    for (Language lang : Locale::SupportedLanguages) {
        Locale::Current() = New<Locale>(lang, "");
        auto& codes = TypeOf(SystemResultCode());
        // Starts at 1, so the first value of the enumeration needs no text.
        for (uint32_t i = 1; i < codes.count; ++i)
            EXPECT_NE(texts.GetSystemString(codes.values[i].name), codes.values[i].name);
        EXPECT_NE(texts.GetUIString("Question_ApplicationQuit"), "Question_ApplicationQuit");
    }
}

TEST_F(AppBlueprints, AMissingTextShowsItsKey) {
    auto& texts = AppBlueprintStorage::Instance();
    EXPECT_EQ(texts.GetUIString("None"), "") << "not loaded yet";
    texts.Load();
    // A given default replaces the key and keeps the missing text from being reported.
    EXPECT_EQ(texts.GetUIString("None", "otherwise"), "otherwise");
    EXPECT_EQ(texts.GetUIString("None"), "None");
    EXPECT_EQ(TakeErrors(), Texts{"missing text: None"});
    EXPECT_EQ(texts.GetSystemString("None"), "None");
}
