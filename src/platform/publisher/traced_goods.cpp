#include "platform/publisher/traced_goods.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/change_list.h"
#include "protocol/factory.h"
#include "protocol/interior.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/specialty.h"
#include "protocol/table.h"
#include "state/changes/acquired_items.h"
#include "state/changes/asset_args.h"
#include "state/changes/change_deltas.h"
#include <nlohmann/json.hpp>

using nlohmann::ordered_json;

namespace {
struct GoodsKind {
    const char* type;
    const char* itemClass;
    std::string (*nameOf)(int32_t id);

    ordered_json Entry(int32_t id, int32_t count) const {
        return {{"d_item_id", std::to_string(id)}, {"d_item_name", nameOf(id)}, {"d_item_type", type},
            {"m_item_amount", std::to_string(count)}};
    }
};

template<class R> std::string NameOfRow(int32_t id) { return L10N(Row<R>(id))->ExtName; }

constexpr GoodsKind stuff{"stuff", "consumable", NameOfRow<Blueprint::Stuff>};
constexpr GoodsKind tickets{"ticket", "consumable", NameOfRow<Blueprint::Ticket>};
constexpr GoodsKind equipment{"equipment", "durable", NameOfRow<Blueprint::Equipment>};
constexpr GoodsKind artifacts{"artifact", "durable", NameOfRow<Blueprint::Artifact>};
constexpr GoodsKind specialties{"specialty", "durable", NameOfRow<Blueprint::Specialty>};
constexpr GoodsKind furniture{"furniture", "durable", NameOfRow<Blueprint::Furniture>};

class Receipt {
public:
    void Add(const AssetArgs& assets) {
        AddMoney("dia", DataHelper::GetCrystalDelta(assets.Money));
        AddMoney("coin", DataHelper::GetCoinDelta(assets.Money));
        Add(stuff, DataHelper::GetAcquiredItems(assets.Silos, assets.Barns, nullptr));
        Add(tickets, DataHelper::GetAcquiredTickets(assets.Tickets));
        Add(equipment, DataHelper::GetAcquiredEquipments(assets.ClothBags));
        Add(artifacts, DataHelper::GetAcquiredArtifacts(assets.Artifacts));
        Add(specialties, DataHelper::GetAcquiredSpecialties(assets.Specialties));
        Add(furniture, DataHelper::GetAcquiredFurnitures(assets.Furnitures));
    }
    void Add(const Orvo::Mail& mail) {
        AddMoney("dia", mail.Crystal);
        AddMoney("coin", mail.Coin);
        AddMoney("heart", mail.Heart);
        Add(stuff, mail.Stuff);
        Add(tickets, mail.Ticket);
        Add(equipment, mail.Equipment);
        Add(artifacts, mail.Artifact);
        Add(specialties, mail.Specialty);
        Add(furniture, mail.Furniture);
    }
    ordered_json Lists() const {
        ordered_json lists = ordered_json::object();
        if (!currencies.empty()) lists["c_currency_received"] = currencies;
        if (!items.empty()) lists["c_item_received"] = items;
        return lists;
    }

private:
    void AddMoney(const char* type, int32_t amount) {
        if (amount > 0)
            currencies.push_back({{"d_currency_type", type}, {"m_currency_amount", std::to_string(amount)}});
    }
    void AddItem(const GoodsKind& kind, int32_t id, int32_t count) {
        items.push_back(kind.Entry(id, count));
        items.back()["d_item_class"] = kind.itemClass;
    }
    void Add(const GoodsKind& kind, const DataHelper::Acquisitions& acquired) {
        for (auto& item : acquired) AddItem(kind, item.refID, item.count);
    }
    void Add(const GoodsKind& kind, const List<Ref<Orvo::RewardItem>>& rewards) {
        if (!rewards) return;
        for (auto& item : rewards) AddItem(kind, item->ItemRef, item->Count);
    }

    ordered_json currencies = ordered_json::array(), items = ordered_json::array();
};
}

ordered_json TracedGoods::SuppliedToJson(List<Ref<Orvo::MaterialItem>> items) {
    ordered_json list = ordered_json::array();
    if (items)
        for (auto& item : items) list.push_back(stuff.Entry(item->ItemRef, item->Count));
    return list;
}

ordered_json TracedGoods::ReceivedToJson(const EventLogArgs& changes) {
    Receipt receipt;
    if (changes.Asset) receipt.Add(*changes.Asset);
    if (changes.NonAsset)
        for (auto& added : ChangesOfKind(changes.NonAsset->Mail, &Orvo::MailChangeBase::MailChangeAdd))
            if (added->NewMail) receipt.Add(*added->NewMail);
    return receipt.Lists();
}
