#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"

// Adverts that give a reward. This client has none, so no advert is ever ready.
class RewardAds final : public Component {
public:
    Ref<Blueprint::Advert> boardOrderAdvertRef, roadShopAdvertRef, letterAdvertRef;
    bool IsReadyAllAds() const { return false; }
    bool IsReadyBoardOrderAd() const { return false; }
    bool IsReadyRoadShopAd() const { return false; }
    bool IsReadyLetterAd() const { return false; }
    bool IsReadyTreasureBoxAd() const { return false; }
    void PlayBoardOrderAd() {}
    void PlayRoadShopAd() {}
    void PlayLetterAd() {}
    void PlayTreasureBoxAd() {}
    void CacheBlueprint() {}
};
