/*
 * Converts between a type of route and its number, which is 1001 plus the position of its name in
 * one table that both directions share.
 */
#include "protocol/route_calls.h"
#include <algorithm>
#include <array>

static constexpr uint16_t firstCall = 1001;
// The order is part of the protocol: inserting or moving a name renumbers others. The first is
// 1001, the last 1021.
static constexpr std::array routeNames = {"Orvo.EmotionRoute", "Orvo.PositionSpawnRoute", "Orvo.PositionMoveRoute",
    "Orvo.FurnitureSitRoute", "Orvo.FieldDecoSitRoute", "Orvo.FacilitySitRoute", "Orvo.UnsitRoute",
    "Orvo.FurnitureLieRoute", "Orvo.FieldDecoLieRoute", "Orvo.FacilityLieRoute", "Orvo.UnlieRoute",
    "Orvo.FurniturePlayRoute", "Orvo.FieldDecoPlayRoute", "Orvo.FacilityPlayRoute", "Orvo.UnplayRoute",
    "Orvo.FurnitureDiceRoute", "Orvo.FieldDecoDiceRoute", "Orvo.FacilityDiceRoute", "Orvo.PondFishingRoute",
    "Orvo.UpdateStateRoute", "Orvo.LemurGameHitRoute"};

std::optional<uint16_t> NumberOfRoute(const RecordType& route) {
    auto name = std::ranges::find(routeNames, std::string_view(route.name));
    if (name == routeNames.end()) return std::nullopt;
    return uint16_t(firstCall + (name - routeNames.begin()));
}

const RecordType* RouteWithNumber(uint16_t number) {
    // Below 1001 this wraps to a huge index, which the next line rejects.
    size_t index = size_t(number) - firstCall;
    return number >= firstCall && index < routeNames.size() ? FindRecord(routeNames[index]) : nullptr;
}
