/*
 * Reads single records from the game's data: each loader hands its record type and asset name to
 * Load, which fetches the file and deserializes its contents.
 */
#include "state/tables/presets.h"
#include "core/resources/resource_helper.h"
#include "engine/assets/asset_kind.h"
#include "foundation/files/thrift_serializer.h"
#include "protocol/town.h"

namespace Presets {
template<class R> static Ref<R> Load(const std::string& name) {
    constexpr int noBundleNumber = -1;
    auto file = ResourceHelper::Load<TextAsset>(E_BUNDLE_TYPE::GameData, noBundleNumber, name);
    // Throwing here keeps a null file from being dereferenced below, and names the missing asset.
    if (!file) throw std::runtime_error("The game's data lacks " + name);
    return ProtocolSerializerFactory::Create().Deserialize<R>(file->text);
}

Ref<CData::NpcTownData> LoadNpcTown() { return Load<CData::NpcTownData>("Presets/NpcTownData.bytes"); }

Ref<CData::WordFilter> LoadWordFilter() { return Load<CData::WordFilter>("Presets/ChatFilter.bytes"); }
}
