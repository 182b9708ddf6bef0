// The common step of the requests that place an object in the town.
#pragma once
#include "protocol/names.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"

namespace NetworkHelper {
// Creates a request with a position in the area on screen.
template<class Req> Ref<Req> NewPlaceRequest(Ref<Orvo::GrPos> pos, Blueprint::Direction dir) {
    auto req = New<Req>();
    req->Pos = pos;
    req->Direction = dir;
    if constexpr (requires { req->TownRef; }) req->TownRef = DataManager::Instance().Town->TownRefID;
    return req;
}
}
