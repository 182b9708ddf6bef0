#pragma once
#include "protocol/names.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// The questions that players often ask, by groups: those that the player's level allows.
class FAQWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "FAQ Widget";
    int32_t faqGroupID = 0; // it opens with the group that has the same last three digits; 0, or none has: the first

    void ActivateTab(int index);

protected:
    void OnSetupView() override;
    void OnUpdateView() override;

private:
    struct FAQGroup {
        int32_t GroupID;
        std::string Name;
        std::vector<Ref<Blueprint::FAQ>> Contents;
    };
    void UpdateContentView(const FAQGroup& group);
    int FirstTab() const;

    std::vector<FAQGroup> faqGroups; // the highest first
    Child<ScrollGrid> tabs{"Child/Tabs"};
    Child<TableLayout> table{"Child/Contents/View/Table"};
    Child<ScrollBar> bar{"Child/Contents/Bar"};
    Child<SceneObject> empty{"Child/Contents/Empty"};
};

// A question with its answer, and maybe a picture: as high as its texts.
class FAQContentSlot final : public Component {
public:
    void UpdateView(Ref<Blueprint::FAQ> question);

private:
    Child<Element> back{"Back"};
    Child<TextLabel> subTitle{"Title"}, info{"Info"};
    Child<TextureView> image{"Image"};
};
