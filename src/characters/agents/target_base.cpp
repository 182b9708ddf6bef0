/*
 * Evaluates the expressions of targets against a blackboard and stores the results in the targets'
 * own fields. Numbers go through EvaluateNumbers, which splits one returned string at its commas,
 * while names and references are stored as the blackboard returns them. A target built from
 * expressions holds no usable value until ExprToValue has run. Evaluation overwrites those fields,
 * so a second evaluation that must not disturb the first needs a Clone.
 */
#include "characters/agents/target_base.h"
#include "characters/dialogs/variables/place_variables.h"
#include "engine/object/parse.h"
#include "foundation/log/log_channels.h"
#include "foundation/math/math_functions.h"
#include <sstream>
#include <stdexcept>

namespace Reactive {
// Evaluates the expression and parses the comma-separated parts of the result into `numbers`. Surplus parts are
// ignored, and surplus numbers stay as they are.
template<class N>
static void EvaluateNumbers(TargetBase::Board blackboard, const std::string& expr, std::initializer_list<N*> numbers) {
    // An empty expression means that the target was created from values. Returning here keeps
    // them, and the blackboard isn't touched.
    if (expr.empty()) return;
    std::istringstream text(blackboard->GetStringFromExpr(expr));
    std::string part;
    // For {&x, &y}, "3,4" sets both. "3" sets x and silently leaves y, because getline finds no
    // second part. "a,4" logs an error for "a" and still sets y to 4.
    for (N* number : numbers)
        if (std::getline(text, part, ',') && !Parse(part, *number))
            DCon::LogError("The target '{0}' has '{1}' in place of a number", expr, part);
}

TargetDirection::TargetDirection(std::string valueExpr)
    : TargetBase(Targets::Direction), valueExpr(std::move(valueExpr)) {}

void TargetDirection::ExprToValue(Board blackboard) { direction = blackboard->GetStringFromExpr(valueExpr); }

float TargetDirection::Angle() const {
    // Needs ExprToValue first, since the constructor sets only the expression and leaves
    // `direction` empty.
    Blueprint::Direction named{};
    if (!Parse(direction, named)) throw std::invalid_argument("'" + direction + "' isn't a direction");
    return MathFunctions::GetAngleFromDirection(named);
}

std::string TargetPos::ToString() const { return Format("({0},{1})", x, y); }

void TargetPos::ExprToValue(Board blackboard) { EvaluateNumbers(blackboard, valueExpr, {&x, &y}); }

std::string TargetGrid::ToString() const { return Format("({0},{1})", x, y); }

void TargetGrid::ExprToValue(Board blackboard) { EvaluateNumbers(blackboard, valueExpr, {&x, &y}); }

TargetSpawnPoint::TargetSpawnPoint(std::string nameExpr)
    : TargetBase(Targets::SpawnPoint), nameExpr(std::move(nameExpr)) {}

void TargetSpawnPoint::ExprToValue(Board blackboard) { name = blackboard->GetStringFromExpr(nameExpr); }

TargetWaypoint::TargetWaypoint(std::string group, int32_t id)
    : TargetBase(Targets::Waypoint), group(std::move(group)), id(id) {}

// Text as the second argument selects this constructor, so ("a", "3") holds two expressions, while
// ("a", 3) holds two values and leaves both expressions empty.
TargetWaypoint::TargetWaypoint(std::string groupExpr, std::string idExpr)
    : TargetBase(Targets::Waypoint), groupExpr(std::move(groupExpr)), idExpr(std::move(idExpr)) {}

std::string TargetWaypoint::ToString() const { return Format("({0}:{1})", group, id); }

void TargetWaypoint::ExprToValue(Board blackboard) {
    // The group is text and bypasses EvaluateNumbers, so it needs its own test to keep a group
    // that was given as a value.
    if (!groupExpr.empty()) group = blackboard->GetStringFromExpr(groupExpr);
    EvaluateNumbers(blackboard, idExpr, {&id});
}

void TargetNpc::ExprToValue(Board blackboard) { EvaluateNumbers(blackboard, idExpr, {&id}); }

TargetObject::TargetObject() : TargetBase(Targets::Object) {}
TargetObject::~TargetObject() = default;

// Only stores the expressions. `instanceID` and the offsets change when ExprToValue runs, but
// `distance` applies at once.
void TargetObject::SetInstanceID(std::string newInstanceIDExpr, std::string newOffsetExpr, float newDistance) {
    instanceIDExpr = std::move(newInstanceIDExpr);
    offsetExpr = std::move(newOffsetExpr);
    distance = newDistance;
}

void TargetObject::SetReference(std::string newValueExpr, std::string newOffsetExpr, float newDistance) {
    valueExpr = std::move(newValueExpr);
    offsetExpr = std::move(newOffsetExpr);
    distance = newDistance;
}

void TargetObject::ExprToValue(Board blackboard) {
    EvaluateNumbers(blackboard, instanceIDExpr, {&instanceID});
    // The reference itself is kept, not the object behind it. GetSceneObject looks the object up
    // at each call.
    if (!valueExpr.empty()) objectRef = blackboard->GetReferenceFromExpr(valueExpr);
    EvaluateNumbers(blackboard, offsetExpr, {&offsetX, &offsetY});
}

Ref<TargetBase> TargetObject::Clone() const {
    auto clone = New<TargetObject>();
    // A target is described either by an ID or by a reference. If `valueExpr` is set, the clone
    // gets the reference and no ID expression.
    if (valueExpr.empty())
        clone->SetInstanceID(instanceIDExpr, offsetExpr, distance);
    else
        clone->SetReference(valueExpr, offsetExpr, distance);
    return clone;
}

Ptr<SceneObject> TargetObject::GetSceneObject() const {
    // Null when nothing has been evaluated yet, and also when the reference is to another kind of
    // variable.
    auto variable = objectRef ? As<SceneObjectVariable>(objectRef->GetReference()) : nullptr;
    return variable ? variable->GetSceneObject() : nullptr;
}

void TargetBuilding::ExprToValue(Board blackboard) { EvaluateNumbers(blackboard, instanceIDExpr, {&instanceID}); }

void TargetRoom::ExprToValue(Board blackboard) { EvaluateNumbers(blackboard, slotExpr, {&slot}); }
}
