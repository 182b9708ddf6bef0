// Requests about the attraction of the town on screen. All but the first lock it until they are answered. The server
// knows its facility: the number is for the analysts.
#pragma once

namespace NetworkHelper {
void SendFacilityAttractionAdd();
void SendFacilityAttractionAccept(int facilityNo);
void SendFacilityAttractionClose(int facilityNo); // for its reward
void SendFacilityAttractionHelperPlay(int facilityNo);
void SendFacilityAttractionPlayValueFill(int facilityNo); // buys the missing plays
void SendFacilityAttractionRemove(int facilityNo);
}
