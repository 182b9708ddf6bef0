// Requests about the attraction of the town on screen. All but the first lock it until their response arrives. The
// server knows its facility; `facilityNo` is for analytics.
#pragma once

namespace NetworkHelper {
void SendFacilityAttractionAdd();
void SendFacilityAttractionAccept(int facilityNo);
void SendFacilityAttractionClose(int facilityNo); // collects the attraction's reward
void SendFacilityAttractionHelperPlay(int facilityNo);
void SendFacilityAttractionPlayValueFill(int facilityNo); // buys the missing plays
void SendFacilityAttractionRemove(int facilityNo);
}
