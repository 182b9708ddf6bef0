#include "characters/states/props/character_state_on_prop.h"
#include "characters/base/character_base.h"
#include "characters/presence/character_net_sync.h"

void CharacterStateOnProp::Leave() {
    if (!canceled) return;
    character->UnoccupyProp();
    Call(cancelHandler);
}

void CharacterStateOnProp::PlaceOnSocket(Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> actionPoint) {
    auto socket = traitActionPoint->GetSocketPoint(actionPoint);
    Vec3 seat = socket->WorldPosition();
    character->SetPosition({seat.x, seat.z});
    character->SetHeight(traitActionPoint->object->WorldPosition().y);
    character->SetAngle(socket->WorldAngles().y);
    character->ForceUpdatePhysics();
}

void CharacterStateOffProp::Enter() {
    endDir = traitActionPoint->GetDirection(actionPoint);
    auto pose = character->GetEndActionPoint(traitActionPoint, actionPoint);
    endPos = pose.position;
    endEulerAngles = pose.eulerAngles;
}

void CharacterStateOffProp::GetOff(float turn, std::string_view message) {
    character->UnoccupyProp();
    character->SetPosition({endPos.x, endPos.z});
    character->SetAngle(endEulerAngles.y + turn);
    character->ForceUpdatePhysics();
    if (auto sync = character->Get<CharacterNetSync>()) sync->ClearDirty();
    Call(handler);
    if (traitActionPoint) SendToProp(traitActionPoint, message);
}

void SendToProp(Ptr<TraitPropActionPoint> traitActionPoint, std::string_view method) {
    if (auto prop = traitActionPoint->object->GetInParents<PhysicalObject>()) prop->object->Send(method);
}
