#pragma once
#include "core/game/server_clock.h"
#include "foundation/log_lines.h"
#include "protocol/farm.h"
#include "protocol/login.h"
#include "protocol/town.h"
#include "records.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"

// Replaces the whole table with these rows, which contain their own keys.
template<class R, class Key> void SetRows(const Texts& rows, Key R::* key) {
    auto table = New<decltype(Table<R>())>();
    for (auto& row : MakeRecords<R>(rows)) table.insert_or_assign((*row).*key, row);
    SetTable(table);
}
template<class R> void SetRows(const Texts& rows) { SetRows<R>(rows, &R::ID); }

// A player in an empty town of their own. The server's clock starts at noon; the device's is one day behind.
class TownTest : public GameTest {
protected:
    static constexpr int64_t myID = 42, otherID = 43;
    static constexpr TimeSpan tick{1};
    const DateTime noon = MakeRecord<Orvo::Tree>("'FruitAt':'2026-01-02 12:00:00'")->FruitAt;
    const Ref<LogLines> log = LogLines::Listen();
    DataManager& data = DataManager::Instance();
    Ref<MyAvatarData> me = data.NewMyAvatar(myID);

    TownTest() {
        LocalClock::Set(noon - Days(1));
        ServerClock->Set(noon);
        SetRows<Blueprint::Town>({"'ID':1,'LevLimit':1", "'ID':2,'LevLimit':20", "'ID':3,'LevLimit':30"});
        me->HomeTownID = myID;
        EnterTownOf(myID);
    }
    void EnterTownOf(int64_t owner, std::string bag = "") { data.NewTown(owner, 1, *MakeRecord<Orvo::TownBag>(bag)); }

    Texts TakeLog() { // without the kind and channel at the start of each line
        Texts lines = std::exchange(log->lines, {});
        for (auto& line : lines) line.erase(0, line.find(' ', line.find(' ') + 1) + 1);
        return lines;
    }
};
