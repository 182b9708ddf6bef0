#include "app/sample_data.h"
#include "core/locale/app_blueprint_storage.h"
#include "core/locale/locale.h"
#include "engine/assets/assets.h"
#include "engine/assets/text_table.h"
#include "net/network_manager.h"
#include "protocol/constant.h"
#include "protocol/mail.h"
#include "protocol/text.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/social/mail_boxes.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/house_data.h"
#include "state/town/town_data.h"

static std::string Texts() {
    auto table = New<Blueprint::L10N::UIStringTable>();
    table->Records = New<Map<std::string, Ref<Blueprint::L10N::UIString>>>();
    auto texts = ReadTextTable(Assets::Path("texts/game"));
    for (auto& [id, text] : texts.at(Locale::Current()->Lang())) {
        auto row = New<Blueprint::L10N::UIString>();
        row->T = text;
        table->Records.insert_or_assign(id, row);
    }
    return Encode(*table);
}

static std::string Constants() {
    auto table = New<Blueprint::ConstantTable>();
    table->Records = New<Map<Blueprint::ConstantType, Ref<Blueprint::Constant>>>();
    auto& types = TypeOf(Blueprint::ConstantType());
    for (uint32_t i = 0; i < types.count; ++i) {
        auto row = New<Blueprint::Constant>();
        row->Value = "1";
        table->Records.insert_or_assign(Blueprint::ConstantType(types.values[i].number), row);
    }
    return Encode(*table);
}

void LoadSampleTables() {
    BlueprintStorage::Load([](std::string path) {
        return path.ends_with("/UIString.l10n.bytes") ? Texts()
               : path.ends_with("/Constant.bytes")    ? Constants()
                                                      : std::string(1, '\0'); // empty
    });
}

void FillSampleData() {
    AppBlueprintStorage::Instance().Load();
    LoadSampleTables();
    auto& data = DataManager::Instance();
    auto me = data.MyAvatar = New<MyAvatarData>();
    data.Town = New<TownData>();
    data.Town->FieldPoint = 1250;
    data.MyHouse = New<HouseData>();
    data.MyHouse->InteriorPoint = 340;
    auto now = NetworkManager::Instance().Now();
    const char* titles[] = {"Welcome to the valley", "Thank you for the flowers", "Harvest prize", "From the mayor",
        "A parcel for you", "Market day"};
    for (int i = 0; i < 30; ++i) {
        auto mail = New<Orvo::Mail>();
        mail->MailNo = i;
        mail->Title = titles[i % 6];
        mail->ExpireAt = now + Minutes(50 + i * 700);
        (i % 3 == 0 ? mail->Coin : i % 3 == 1 ? mail->Heart : mail->Crystal) = 10 + i * 123;
        if (i % 5 == 3) mail->Coin = mail->Crystal = 5;
        me->MailBox->Items.push_back(mail);
    }
    for (int i = 0; i < 3; ++i) {
        auto gift = New<Orvo::SocialMail>();
        gift->SocialMailNo = i;
        gift->Coin = 10;
        gift->ExpireAt = now + Minutes(90);
        me->SocialMailBox->Items.push_back(gift);
    }
    me->Money->FxCoin = 12345;
    me->Money->FxHeart = 87;
    me->Money->FxCrystal = 240;
    me->Stat->FxExp = 120;
    me->Stat->FxMaxExp = 400;
    me->FXLevel = 12;
}
