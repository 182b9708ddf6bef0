#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"

class Material;

// Shows facial expressions. The FacialExpr table says which frames of eyes and mouths each expression consists of.
// A face's model has two children: "off" shows frames from its own sheet, "on" from one that all faces share.
class CharacterFace final : public Component {
public:
    // Sets the model of the face, which starts with the expression "Idle".
    void SetFacePart(Ptr<SceneObject> part, int bundleNumber, std::string faceResourceName);
    void ChangeFacialExpr(std::string nextExprID, bool forceChange, bool playAnim);
    void Express(Blueprint::FacialExpressions expr);
    void StopExpression();
    const std::string& GetCurrentFacialExpr() const { return exprID; }
    // `equipmentRefID`: 0 for the shared sheet, otherwise the frame is on the face's own sheet.
    void SetEyeIndex(int32_t equipmentRefID, int index);
    void SetMouthIndex(int32_t equipmentRefID, int index);

    void OnEnable() override;

private:
    enum class Feature { Eyes, Mouth };
    void ShowSheet(const Blueprint::FacialExpr& expr);
    void ShowFrame(Feature feature, bool ownSheet, int index);
    Routine PlayExpression(Ref<Blueprint::FacialExpr> expr);
    Routine Animate(Feature feature, Ref<Blueprint::FacialExpr> expr);

    int bundleNumber = 0;
    std::string faceResourceName, exprID;
    Ptr<SceneObject> onPart, offPart;
    Ptr<Material> baseMaterial, emotionMaterial; // the face's own copies, which the eyes and mouth are drawn on
};
