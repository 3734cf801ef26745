// Whether players of an older version got their reward for updating.
#pragma once

#include "metagame/profile/ISaveable.h"

class UpdateRewardProfileData : public ISaveable {
public:
    static constexpr int STATUS_NOT_AWARDED = 0;
    static constexpr int STATUS_FLAGGED_TO_AWARD = 1;
    static constexpr int STATUS_AWARDED = 2;

    UpdateRewardProfileData() = default;
    UpdateRewardProfileData(int version, double now) : mVersion(version), mDate(now) {}

    int mStatus = STATUS_NOT_AWARDED;
    int mVersion = 0; // of the profile, when the status last changed
    double mDate = 0; // of that change

    void setStatus(int status, int version, double now)
    {
        if (status == mStatus)
            return;
        mStatus = status;
        mVersion = version;
        mDate = now;
    }

    Value toObj() const override { return Value::Record{{"STATUS", mStatus}, {"VER", mVersion}, {"DATE", mDate}}; }
    void fromObj(const Value& obj) override
    {
        mStatus = obj["STATUS"].integer();
        mVersion = obj["VER"].integer();
        mDate = obj["DATE"].number();
    }
};
