// Praise at the end of a level: a large title over a smaller line.
#pragma once

#include "game/hud/ObjectiveBanner.h"

class BlitzBanner : public ObjectiveBanner {
public:
    BlitzBanner(std::string title, std::string subtitle, Callback<> onComplete, Ref<Juggler> juggler,
                double timeFactor = 1)
        : ObjectiveBanner(std::move(title), -1, std::move(onComplete), std::move(juggler), timeFactor),
          mSubtitle(std::move(subtitle))
    {
    }

protected:
    void fill() override;

private:
    const std::string mSubtitle;
};
