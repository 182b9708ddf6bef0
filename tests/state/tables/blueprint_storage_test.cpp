/*
 * Checks how the game's tables are loaded and searched. One group of tests replaces the file
 * reader, so that encoded tables, empty files or a failure reach Load; the other puts rows
 * straight into the tables and calls the lookups without loading. The lookups are tested where the
 * choice isn't obvious: missing or unreadable values, several matching rows, and rows that limit
 * one action in different ways.
 */
#include "core/locale/locale.h"
#include "foundation/log_lines.h"
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/factory.h"
#include "protocol/ranch.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include "protocol/text.h"
#include "screen_test.h"
#include "state/tables/blueprint_storage.h"

namespace {
using Blueprint::ConstantType;

// Stands in for the game's files. A test fills files or names one as missing, then calls Load,
// which asks the lambda for each path it needs.
struct BlueprintStorageTest : GameTest {
    std::map<std::string, std::string> files; // all other files exist, but are empty
    std::string missing;

    void Load() {
        BlueprintStorage::Load([this](std::string path) {
            if (path == missing) throw std::runtime_error("there is no " + path);
            // The length is given explicitly because the literal "\0" would become a string of
            // length zero.
            return files.contains(path) ? files[path] : std::string(1, '\0');
        });
    }

    // Only the key is set from id. A test that looks at the row's own ID, or whose lookup compares
    // other fields, has to fill them in itself.
    template<class R> static Ref<R> Add(int32_t id) {
        auto row = New<R>();
        Table<R>().insert_or_assign(typename KeyOf<R>::type(id), row);
        return row;
    }

    // Builds a table with a single text and encodes it, giving the bytes that Load expects from a
    // file.
    static std::string UIStrings(const char* id, const char* text) {
        auto table = New<Blueprint::L10N::UIStringTable>();
        table->Records = New<Map<std::string, Ref<Blueprint::L10N::UIString>>>();
        auto row = New<Blueprint::L10N::UIString>();
        row->T = text;
        table->Records.insert_or_assign(id, row);
        return Encode(*table);
    }
};
}

TEST_F(BlueprintStorageTest, AFailedLoadNamesTheTableAndCanBeRepeated) {
    auto log = LogLines::Listen();
    // The language decides the folder of the text tables, so it has to be set before Load asks for
    // them.
    Locale::Current() = New<Locale>(Language::en, "");
    files["Blueprints/en/UIString.l10n.bytes"] = UIStrings("Hello", "Good day");
    // One table is common and one belongs to the language, so both kinds of path are seen to fail.
    for (auto* table : {"Blueprints/Weather.bytes", "Blueprints/en/Stuff.l10n.bytes"}) {
        missing = table;
        try {
            Load();
            FAIL() << table;
        } catch (const std::exception& e) {
            EXPECT_NE(std::string(e.what()).find(table), std::string::npos) << e.what();
        }
        EXPECT_FALSE(BlueprintStorage::IsLoaded());
        // The text file itself was readable, yet its texts can't be used after a failed load: the
        // caller's fallback comes back.
        EXPECT_EQ(BlueprintStorage::GetUIString("Hello", "Hm"), "Hm");
    }
    missing = "";
    Load();
    EXPECT_TRUE(BlueprintStorage::IsLoaded());
    EXPECT_EQ(BlueprintStorage::GetUIString("Hello"), "Good day");
    EXPECT_EQ(BlueprintStorage::GetUIString("None", "otherwise"), "otherwise");
    // Without a fallback the key itself is returned, and just this lookup is logged. The ones
    // above that passed a fallback left no error.
    EXPECT_EQ(BlueprintStorage::GetUIString("None"), "None");
    EXPECT_EQ(TakeErrors(), Texts{"missing text: None"});

    Locale::Current() = New<Locale>(Language::zh_s, "");
    files["Blueprints/zh_s/UIString.l10n.bytes"] = UIStrings("Hello", "你好");
    // Reset drops the loaded state, after which Load reads the files of the language that is
    // current now.
    BlueprintStorage::Reset();
    EXPECT_FALSE(BlueprintStorage::IsLoaded());
    Load();
    EXPECT_EQ(BlueprintStorage::GetUIString("Hello"), "你好");
}

TEST_F(BlueprintStorageTest, AnUnreadableConstantIsZeroAndLogged) {
    auto log = LogLines::Listen();
    Add<Blueprint::Constant>(int(ConstantType::AquariumFishFeedCoolTimeHour))->Value = "12";
    Add<Blueprint::Constant>(int(ConstantType::FishingGradeSizeRatio))->Value = "0.25";
    Add<Blueprint::Constant>(int(ConstantType::GachaPickCountMax))->Value = "many";
    // One day and one second after the earliest date, which is 86400 + 1 = 86401 seconds from
    // DateTime().
    Add<Blueprint::Constant>(int(ConstantType::SeasonShopOpenDateTime_unused))->Value = "0001-01-02 00:00:01";
    EXPECT_EQ(BlueprintStorage::GetConstantFloat(ConstantType::FishingGradeSizeRatio), 0.25f);
    EXPECT_EQ(BlueprintStorage::GetConstantDateTime(ConstantType::SeasonShopOpenDateTime_unused),
        DateTime() + Seconds(86401));
    EXPECT_EQ(BlueprintStorage::GetConstantInt(ConstantType::GachaPickCountMax), 0);
    // The three readable values logged nothing.
    ASSERT_EQ(log->lines.size(), 1u);
    EXPECT_NE(log->lines[0].find("GachaPickCountMax can't be read: many"), std::string::npos) << log->lines[0];
    BlueprintStorage::Const->Read();
    // The constant is given in hours: 12 hours are 720 minutes.
    EXPECT_EQ(BlueprintStorage::Const->FeedCoolTime, Minutes(12 * 60));
    EXPECT_EQ(BlueprintStorage::Const->MaxFeedCount, 0);
    // The line about "many" is still in the log, so 1 + 10 missing constants make 11.
    EXPECT_EQ(log->lines.size(), 11u) << "ten of eleven constants are missing";
}

TEST_F(BlueprintStorageTest, AFaceUsesItsOwnExpressionOrTheCommonOne) {
    auto table = New<Blueprint::FacialExprTable>();
    table->Records = New<Map<int32_t, Ref<Blueprint::FacialExpr>>>();
    // The whole table is encoded again after each row, so the file is up to date whenever Load is
    // called.
    auto add = [&](int id, int reference, const char* exprID, const char* name) {
        auto row = New<Blueprint::FacialExpr>();
        row->ID = id;
        row->ReferenceID = reference;
        row->ExprID = exprID;
        row->Name = name;
        table->Records.insert_or_assign(id, row);
        files["Blueprints/FacialExpr.bytes"] = Encode(*table);
    };
    add(1, 0, "Smile", "Face01");
    add(2, 1, "Smile", "Face02");
    add(3, 0, "Smile", "Face03");
    Load();
    EXPECT_EQ(BlueprintStorage::GetFacialExpr("Smile", "Face02")->ID, 2);
    // No row names Face09, so the common expression is used. That is row 1, to which row 2 refers,
    // and not row 3, although both have ReferenceID 0.
    EXPECT_EQ(BlueprintStorage::GetFacialExpr("Smile", "Face09")->ID, 1);
    EXPECT_FALSE(BlueprintStorage::GetFacialExpr("Frown", "Face01"));
    // Row 4 has the same expression and name as row 2. Load itself refuses this, before anything
    // is looked up.
    add(4, 1, "Smile", "Face02");
    EXPECT_ANY_THROW(Load()) << "the expression is ambiguous";
}

TEST_F(BlueprintStorageTest, SlotsOpenAtTheirLevelsForCoinsOrCrystals) {
    auto text = [](const std::vector<BlueprintStorage::OpenLevelLimit>& limits) {
        std::string out;
        for (auto& l : limits) out += Format("{0}:{1}{2} ", l.level, l.cost, l.isCrystal ? "*" : "");
        return out;
    };
    // Slots 1 and 3 of the ranch have no level limit and are left out of the result.
    auto ranch = Add<Blueprint::Ranch>(1);
    ranch->LevLimit2 = 5;
    ranch->Price2 = 70;
    auto factory = Add<Blueprint::Factory>(1);
    factory->LevLimit1 = 1;
    factory->Price1 = 10;
    factory->LevLimit2 = 9;
    factory->Price2 = 20;
    // Slot 2 has both prices. The crystals win, so it reads "9:3*" and the 20 coins are not shown.
    factory->CrystalPrice2 = 3;
    factory->LevLimit3 = 20;
    factory->Price3 = 30;
    EXPECT_EQ(text(BlueprintStorage::GetRanchOpenValue(1)), "5:70 ");
    EXPECT_EQ(text(BlueprintStorage::GetFactoryOpenValue(1)), "1:10 9:3* 20:30 ");
    // An unknown factory gives an empty list, not an error.
    EXPECT_EQ(text(BlueprintStorage::GetFactoryOpenValue(2)), "");
}

TEST_F(BlueprintStorageTest, TheOrderOfRowsDecidesBetweenSeveralMatches) {
    int id = 0;
    for (auto type : {Blueprint::StuffType::Silo, Blueprint::StuffType::Barn, Blueprint::StuffType::Silo}) {
        auto store = Add<Blueprint::WareHouse>(++id);
        store->ID = id;
        store->Type = type;
        store->Grade = 2;
    }
    // The flag picks silos over barns, and the grade passed is the present one. Rows 1 and 3 are
    // both silos of grade 2, the next after 1.
    EXPECT_EQ(BlueprintStorage::GetNextWarehouse(true, 1)->ID, 3) << "the last match";
    EXPECT_EQ(BlueprintStorage::GetNextWarehouse(false, 1)->ID, 2);
    EXPECT_FALSE(BlueprintStorage::GetNextWarehouse(true, 2));
    // The numbering goes on from 3, so these rows are 4 to 7, and 6 and 7 share the top level of
    // 5.
    for (int level : {0, 3, 5, 5}) {
        auto maker = Add<Blueprint::Specialty>(++id);
        maker->ID = id;
        maker->GroupID = 8;
        maker->Grade = 1;
        maker->Level = int16_t(level);
    }
    EXPECT_EQ(BlueprintStorage::GetMaxLevelSpecialty(8, 1)->ID, 6) << "the first match";
    EXPECT_EQ(BlueprintStorage::GetNextLevelSpecialty(8, 4, 1)->ID, 6);
    // Level 5 is the highest, so nothing follows it.
    EXPECT_FALSE(BlueprintStorage::GetNextLevelSpecialty(8, 5, 1));
}

TEST_F(ScreenTest, AnActionThatIsStillLockedShowsTheLevelItNeeds) {
    auto add = [](int no, int param, int level) {
        auto permit = New<Blueprint::ActionPermit>();
        permit->Action = Blueprint::PermitActionType::Chinese_Help_FarmWater;
        permit->Param = param;
        permit->Level = int16_t(level);
        Table<Blueprint::ActionPermit>().insert_or_assign(no, permit);
    };
    // Both rows limit the same action but differ in Param. Asked without a parameter, the check
    // goes by the first row's level 8 and not by 3; level 8 itself is enough.
    add(1, 5, 8);
    add(2, 6, 3);
    auto allowed = BlueprintStorage::CheckActionPermitLevelAndHint;
    me->Level = 7;
    EXPECT_FALSE(allowed(Blueprint::PermitActionType::Chinese_Help_FarmWater));
    me->Level = 8;
    EXPECT_TRUE(allowed(Blueprint::PermitActionType::Chinese_Help_FarmWater));
    EXPECT_TRUE(allowed(Blueprint::PermitActionType::Fishing)) << "no row limits it";
    EXPECT_EQ(BlueprintStorage::GetActionPermit(Blueprint::PermitActionType::Chinese_Help_FarmWater, 6)->Level, 3);
}
