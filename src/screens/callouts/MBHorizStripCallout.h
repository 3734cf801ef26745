// The strip callout as the game shows it: a wooden board.
#pragma once

#include "screens/callouts/HorizStripCallout.h"

class MBHorizStripCallout : public HorizStripCallout {
public:
    using HorizStripCallout::HorizStripCallout;

protected:
    Ref<DisplayObject> createHorizStripBg(double width, double textHeight) const override;
};
