#pragma once
#include "ui/framework/popups/popup_base_type1.h"

// The questions that players often ask, by groups.
// TODO its template, the groups and the answers: until then the player reads that it is not open yet
class FAQWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "FAQ Widget";
    int32_t faqGroupID = 0; // the group that it opens with; 0: the first
};
