// A local notification, which the phone shows at a given time.
#pragma once
#include <cstdint>
#include <string>

struct IOSPushOption {
    int32_t AfterTimeSecond = -1;                                     // from now; -1: at the date below
    int32_t Year = -1, Month = -1, Day = -1, Hours = -1, Minute = -1; // in the phone's local time
    std::string Content;

    void setPushTime(int32_t year, int32_t month, int32_t day, int32_t hours, int32_t minute) {
        Year = year;
        Month = month;
        Day = day;
        Hours = hours;
        Minute = minute;
    }
};

struct AndroidPushOption : IOSPushOption {
    std::string Ticker, Title, ImageResName, GameLogoResName;
    int32_t NotiType = 0, Category = -1, GroupId = -1;
    bool VibrateEnabled = false, RingingEnabled = false, IsPopup = false;
};
