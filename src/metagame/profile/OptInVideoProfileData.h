// Counts the videos of one kind that the player watched for a reward.
#pragma once

#include "metagame/profile/SavedRecord.h"

class OptInVideoProfileData : public SavedRecord {
public:
    static constexpr std::string_view STARTS_KEY = "STARTS";
    static constexpr std::string_view COMPLETES_KEY = "COMPLETES";
    static constexpr std::string_view SKIPS_KEY = "SKIPS";
    static constexpr std::string_view COULDNT_SHOW_KEY = "COULDNT_SHOW";
    static constexpr std::string_view COMPLETES_TIMESTAMPS_KEY = "COMPLETES_TIMESTAMPS";

    OptInVideoProfileData();

    int getKeyVal(std::string_view key) const { return mData[key].integer(); }
    void incKey(std::string_view key, double now);
    // How many were watched to the end lately, within Config::UNITY_ADS_VID_COMPLETE_TIMEOUT. Forgets older ones.
    int readCompleteTimestamps(double now);
};
