// The first step of every request that puts something down.
#pragma once
#include "protocol/names.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"

namespace NetworkHelper {
// A request that names a place in the area on screen.
template<class Req> Ref<Req> NewPlaceRequest(Ref<Orvo::GrPos> pos, Blueprint::Direction dir) {
    auto req = New<Req>();
    req->Pos = pos;
    req->Direction = dir;
    if constexpr (requires { req->TownRef; }) req->TownRef = DataManager::Instance().Town->TownRefID;
    return req;
}
}
