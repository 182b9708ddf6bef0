/*
 * Sends texts to the filter, the regional check and the translation, with a local server in place
 * of the real ones. Ask sets the server's next response, runs a request to its end and returns
 * what the callback heard. The requests are then taken from the server to check their form. The
 * later tests go through StringUtil, which picks a service by the entry's settings.
 */
#include "core/config/entry_meta_info.h"
#include "core/game/game_manager.h"
#include "engine/assets/new_file.h"
#include "features/rewards/floating_message.h"
#include "foundation/text/format.h"
#include "foundation/time/time_util.h"
#include "platform/text/nlp_utils.h"
#include "platform/text/text_service.h"
#include "recording_server.h"
#include "screen_test.h"
#include "step_until.h"

namespace {
class TextServiceTest : public ScreenTest {
protected:
    RecordingServer server;
    Ptr<Component> runner = SceneObject::Create("runner")->Add<Component>();
    std::string heard;
    Action<int64_t, std::string> hear = [this](
                                            int64_t code, std::string text) { heard = Format("{0} {1}", code, text); };

    TextServiceTest() {
        WriteFile(Application::DataFolder() + "/deployment.ini",
            Format("NLPSecretKey=0123456789abcdef0123456789abcdef\nNLPEndpointHost={0}\nNLPTranslateUrl={1}\n"
                   "NLPChineseUrl={1}\n",
                server.Url().substr(strlen("http://")), server.Url("/")));
        DataManager::Instance().MyAvatarID = 123;
    }
    // "nothing" remains if the callback is never called, which differs from a call with an empty
    // text. The response must be set before the routine starts, as the routine may send its
    // request at once.
    std::string Ask(Routine question, const std::string& response) {
        heard = "nothing";
        server.SetOkResponse(response);
        auto running = runner->StartRoutine(std::move(question));
        EXPECT_TRUE(RunFramesUntil([&] { return !running; }));
        return heard;
    }
    std::string LastForm() { return RecordingServer::BodyOf(server.TakeRequests().back()); }
    void TearDown() override {
        TakeErrors(); // for invalid responses
        ScreenTest::TearDown();
    }
};
}

TEST_F(TextServiceTest, ARequestIsASortedFormWithItsSignature) {
    // The time is part of the signed form, and the expected signature is a constant, so the clock
    // and the host have to be the same in each run.
    LocalClock::Set(Calendar{2026, 12, 18, 9, 30, 58, 0, 0}.ToDateTime());
    NLPUtils->endpointHost = "nlp.example";
    auto spam = [&](int64_t code, float probability) { heard = Format("{0} {1}", code, probability); };
    EXPECT_EQ(Ask(NLPUtils->SpamText("Hi th\u00E9re!", spam), R"({"errorCode":0,"spam_prob":0.75})"), "0 0.75");
    auto request = server.TakeRequests().at(0);
    EXPECT_TRUE(request.starts_with("POST /api/v1/spam "));
    EXPECT_EQ(RecordingServer::BodyOf(request),
        "appId=3004&q=Hi%20th%C3%A9re%21&timeStamp=2026-12-18T09%3A30%3A58Z&userId=123");
    // The signature was calculated with openssl.
    EXPECT_NE(request.find("authorization: 8Py5f/s4EeN/jotFSh5hX7OY4FjJCrkR9lRZc3L6sTg=\r\n"), std::string::npos);
    // With an error code the probability in the response is ignored and 0 is passed on.
    EXPECT_EQ(Ask(NLPUtils->SpamText("x", spam), R"({"errorCode":5,"spam_prob":0.75})"), "5 0");
}

TEST_F(TextServiceTest, TheFilterCensorsTextsOrStopsThem) {
    std::string censored = R"({"errorCode":0,"result":"***"})";
    EXPECT_EQ(Ask(NLPUtils->FilterText("bad", hear, false), censored), "0 ***");
    EXPECT_TRUE(LastForm().starts_with("action=censor&appId="));
    // When texts are to be stopped, not censored, the player's own text comes back, even though
    // the service sent a replacement.
    EXPECT_EQ(Ask(NLPUtils->FilterText("bad", hear, true), censored), "0 bad");
    EXPECT_TRUE(LastForm().starts_with("action=stop&appId="));
    // Unusable answers give -1 and the unchanged text. An error code in quotes is among them: "0"
    // is not taken as 0.
    for (auto nonsense : {"", "[1]", "{}", R"({"errorCode":"0"})"})
        EXPECT_EQ(Ask(NLPUtils->FilterText("bad", hear, false), nonsense), "-1 bad") << nonsense;
}

TEST_F(TextServiceTest, TheRegionalCheckAcceptsOnlyALiteralTrue) {
    std::pair<const char*, const char*> cases[] = {{R"({"isValid":true})", "0 hi"}, {R"({"isValid":false})", "2 hi"},
        {R"({"isValid":"true"})", "2 hi"}, {"{}", "-1 hi"}, {"", "-1 hi"}};
    for (auto [response, outcome] : cases) EXPECT_EQ(Ask(NLPChineseUtils->CheckText("hi", hear), response), outcome);
    EXPECT_EQ(LastForm(), R"({"value":"hi"})");
    // As many errors as there are answers without isValid; a refusal is a normal answer and logs
    // none.
    EXPECT_EQ(TakeErrors().size(), 2u);
}

TEST_F(TextServiceTest, TheEntryMetaChoosesTheService) {
    // Holds the fields of both services, so the outcome alone tells which one was asked: the
    // regional check refuses the text, the other one censors it.
    std::string response = R"({"isValid":false,"errorCode":0,"spam_prob":0.1,"result":"***"})";
    GameManager->EntryMeta = New<EntryMetaInfo>();
    EXPECT_EQ(Ask(StringUtil::FilterText("bad", hear, false), response), "2106 ");
    GameManager->EntryMeta->UseChinseseNLP = false;
    EXPECT_EQ(Ask(StringUtil::FilterText("bad", hear, false), response), "0 ***");
    // At a probability of 0.6 the text is held back as spam and the callback is not called at all.
    // The 0.1 above let the text pass.
    EXPECT_EQ(Ask(StringUtil::FilterText("buy", hear, false), R"({"errorCode":0,"spam_prob":0.6})"), "nothing");
}

TEST_F(TextServiceTest, ATranslationIsShownOrThePlayerIsAskedToTryAgain) {
    auto translate = [&] { return StringUtil::GetTranslateString("[FF0000]rot[-]", [&](auto text) { heard = text; }); };
    auto alerted = [] { return bool(Scene::Find(FloatingMessage::Id)); };
    EXPECT_EQ(Ask(translate(), R"({"translation":{"targetText":"red"}})"), "red");
    // The colour marks are removed before the text is sent, so only "rot" is translated.
    EXPECT_TRUE(LastForm().starts_with("appId=3004&q=rot&source=en&target=en&timeStamp="));
    EXPECT_EQ(NLPUtils->Translate("rot", "de", "en"), "red");
    // The server repeats its last response, so this word becomes "red" as well. The form below
    // proves that it was a request of its own.
    EXPECT_EQ(StringUtil::GetTranslateString("[FF0000]gelb[-]"), "red");
    EXPECT_TRUE(LastForm().starts_with("appId=3004&q=gelb&source=en&target=en&timeStamp="));
    EXPECT_FALSE(alerted());
    EXPECT_EQ(Ask(translate(), R"({"translation":7})"), "");
    EXPECT_TRUE(alerted());
    // The direct call falls back to the original text. It got "red" for the same words before, so
    // that answer was not kept.
    EXPECT_EQ(NLPUtils->Translate("rot", "de", "en"), "rot");
}
