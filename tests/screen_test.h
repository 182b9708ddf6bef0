/*
 * Prepares a game that can run screens without a real server. The constructor loads the tables,
 * puts a fake server behind the town connection, creates the town and the player and then starts
 * the managers. A test clicks its way to a request, delivers the response and reads the labels or
 * the request texts.
 */
#pragma once
#include "app/sample_data.h"
#include "core/audio/sound_manager.h"
#include "core/jobs/job_manager.h"
#include "core/locale/locale.h"
#include "engine/device/device_info.h"
#include "engine/object/template.h"
#include "engine/time/local_clock.h"
#include "engine/ui/controls.h"
#include "engine/ui/element.h"
#include "game_test.h"
#include "net/network_manager.h"
#include "protocol/mail.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/social/mail_boxes.h"
#include "state/town/town_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"

// A game with the starter tables, one player and the UI roots. Requests are stored as text. DeliverResponses() delivers
// the server's responses, which are empty unless the test has called Sample::RespondTo.
class ScreenTest : public GameTest {
protected:
    Ref<MyAvatarData> me;
    // Each entry is the type's name, a space and the record's content, in the order of sending.
    Texts sent;

    ScreenTest() {
        Locale::Current() = New<Locale>(Language::en, "");
        LoadSampleTables();
        ThisDevice->network = [] { return Reachability::LocalNetwork; };
        auto& net = NetworkManager::Instance();
        // A fixed start time keeps results independent of the real clock.
        LocalClock::Set(DateTime() + Minutes(1000));
        net.Client(TSocketType::TS).UseFakeServer([this](const Record& request) -> Ref<Record> {
            sent.push_back(std::string(request.type().name) + " " + Text(request));
            return Sample::ResponseTo(request);
        });
        DataManager::Instance().Town = New<TownData>();
        me = DataManager::Instance().MyAvatar = New<MyAvatarData>();
        JobManager::Instance().Awake();
        SoundManager::Instance().Awake();
        WidgetManager::Instance().Start();
    }
    static void DeliverResponses() {
        NetworkManager::Instance().Update();
        // The extra frames let the screen react to what has just arrived.
        RunFrames(3);
    }
    static void Click(Ptr<SceneObject> o) {
        // A failed assertion returns from Click only: the button is not pressed, but the calling
        // test goes on.
        ASSERT_TRUE(o->Active()) << o->name;
        o->Get<PushButton>()->OnClick();
    }
    static std::string TextOf(Ptr<SceneObject> o) { return o->Get<TextLabel>()->text; }
};
