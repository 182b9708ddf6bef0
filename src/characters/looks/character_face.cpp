/*
 * Animates a face by moving the texture offset of two materials. ChangeFacialExpr is the centre:
 * it looks up the row, shows the right sheet with its first frames and starts PlayExpression. That
 * routine runs one Animate for the eyes and one for the mouth, then moves on to the row's next
 * expression through ChangeFacialExpr again. SetFacePart has to come first, because expression
 * changes are ignored until both children are known.
 */
#include "characters/looks/character_face.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/render/renderer.h"
#include "foundation/log/log_channels.h"
#include "foundation/math/random.h"
#include "protocol/avatar.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "state/tables/blueprint_storage.h"

COMPONENT(CharacterFace, Component)

static constexpr char RestingExpr[] = "Idle";
static constexpr Vec2 EyeFrame{102, 64}, MouthFrame{52, 32}; // the size of a frame, in the same units as the sheets
static constexpr float OwnSheetSide = 256, SharedSheetSide = 512;

void CharacterFace::SetFacePart(Ptr<SceneObject> part, int faceBundleNumber, std::string resourceName) {
    bundleNumber = faceBundleNumber;
    faceResourceName = std::move(resourceName);
    auto child = [&](const char* name) { return part->Find(name); };
    offPart = child("off");
    onPart = child("on");
    if (!offPart || !onPart) return;
    baseMaterial = offPart->Get<Renderer>()->OwnMaterial();
    emotionMaterial = onPart->Get<Renderer>()->OwnMaterial();
    ChangeFacialExpr(RestingExpr, /*forceChange=*/true, /*playAnim=*/true);
}

void CharacterFace::OnEnable() {
    // The expression is already the current one, so without forceChange the call would return
    // early and the animation wouldn't start again.
    if (!exprID.empty()) ChangeFacialExpr(exprID, /*forceChange=*/true, /*playAnim=*/true);
}

void CharacterFace::Express(Blueprint::FacialExpressions expr) {
    ChangeFacialExpr(Name(expr), /*forceChange=*/false, /*playAnim=*/true);
}

void CharacterFace::StopExpression() { ChangeFacialExpr(RestingExpr, /*forceChange=*/false, /*playAnim=*/true); }

void CharacterFace::ChangeFacialExpr(std::string nextExprID, bool forceChange, bool playAnim) {
    if (!offPart || !onPart || (nextExprID == exprID && !forceChange)) return;
    exprID = std::move(nextExprID);
    // The previous expression's loops would otherwise keep drawing their frames over the new ones.
    StopAllRoutines();
    // Without tables there are no frames to look up. The face shows its "off" child, and since
    // exprID is already stored, the next OnEnable can play the expression.
    if (!BlueprintStorage::IsLoaded()) {
        offPart->SetActive(true);
        onPart->SetActive(false);
        return;
    }
    auto expr = BlueprintStorage::GetFacialExpr(exprID, faceResourceName);
    if (!expr) return DCon::LogWarning("FacialExpr not found : ExprID={0} ResourceName={1}", exprID, faceResourceName);
    ShowSheet(*expr);
    // The first frames are set directly, so the face fits the expression even if no animation is
    // started.
    SetEyeIndex(expr->ReferenceID, expr->EyeIndexes[0]);
    SetMouthIndex(expr->ReferenceID, expr->MouthIndexes[0]);
    if (playAnim && On()) StartRoutine(PlayExpression(expr));
}

void CharacterFace::ShowSheet(const Blueprint::FacialExpr& expr) {
    bool own = expr.ReferenceID != 0;
    offPart->SetActive(own);
    onPart->SetActive(!own);
    auto sheet = ResourceHelper::Load<gfx::Image>(
        E_BUNDLE_TYPE::CharacterFaceParts, own ? bundleNumber : -1, "FacialExprs/" + expr.Name);
    (own ? baseMaterial : emotionMaterial)->SetTexture("_ExprTex", sheet);
}

Routine CharacterFace::PlayExpression(Ref<Blueprint::FacialExpr> expr) {
    auto eyes = StartRoutine(Animate(Feature::Eyes, expr)), mouth = StartRoutine(Animate(Feature::Mouth, expr));
    if (expr->NextExprID.empty() || (expr->EyeLoop && expr->MouthLoop)) co_return;
    // Waits for a frame even if the face doesn't move. Otherwise, two expressions that lead to each other would
    // alternate forever in one frame.
    do YIELD();
    while (eyes || mouth);
    // The resting face is held for a random 1.5 to 2.5 seconds before the next expression, so the
    // pauses aren't regular.
    if (expr->ExprID == RestingExpr) YIELD(WaitForSeconds(Random::Range(1.5f, 2.5f)));
    ChangeFacialExpr(expr->NextExprID, /*forceChange=*/false, /*playAnim=*/true);
}

Routine CharacterFace::Animate(Feature feature, Ref<Blueprint::FacialExpr> expr) {
    bool eyes = feature == Feature::Eyes, ownSheet = expr->ReferenceID != 0;
    auto frames = eyes ? expr->EyeIndexes : expr->MouthIndexes;
    auto seconds = eyes ? expr->EyeDeltas : expr->MouthDeltas;
    // Without durations the feature keeps the first frame, which ChangeFacialExpr has already set.
    if (!seconds) co_return;
    do
        for (size_t i = 0; i < frames.size(); ++i) {
            ShowFrame(feature, ownSheet, frames[i]);
            YIELD(WaitForSeconds(seconds[i]));
        }
    while (eyes ? expr->EyeLoop : expr->MouthLoop);
    // An idle index of 0 or less means that there is none: the last frame of the sequence stays.
    if (int last = eyes ? expr->EyeIdleIndex : expr->MouthIdleIndex; last > 0) ShowFrame(feature, ownSheet, last);
}

void CharacterFace::SetEyeIndex(int32_t equipmentRefID, int index) {
    ShowFrame(Feature::Eyes, equipmentRefID != 0, index);
}

void CharacterFace::SetMouthIndex(int32_t equipmentRefID, int index) {
    ShowFrame(Feature::Mouth, equipmentRefID != 0, index);
}

// A sheet's frames are arranged in columns, from top to bottom.
void CharacterFace::ShowFrame(Feature feature, bool ownSheet, int index) {
    auto material = ownSheet ? baseMaterial : emotionMaterial;
    if (!material) return;
    float side = ownSheet ? OwnSheetSide : SharedSheetSide;
    Vec2 frame = feature == Feature::Eyes ? EyeFrame : MouthFrame;
    // For eyes on the own sheet, 256 / 64 gives 4 frames per column. Index 5 is then in column 1,
    // row 1: x = 102 / 256, about 0.4, and y = -64 / 256 = -0.25.
    int inColumn = int(side / frame.y);
    float x = float(index / inColumn) * frame.x / side, y = -float(index % inColumn) * frame.y / side;
    // Eyes and mouth share one vector, eyes in x and y, mouth in z and w. The other feature's half
    // has to be written back unchanged.
    Vec4 was = material->GetVector("_UVOffset");
    material->SetVector("_UVOffset", feature == Feature::Eyes ? Vec4{x, y, was.z, was.w} : Vec4{was.x, was.y, x, y});
}
