/*
 * Registers the two timings of the gold counter as settings.
 */
#include "metagame/currencies/GoldController.h"

FIELDS(GoldController, Object, FIELD(GOLD_INC_SPEED, Within{0, 5}), FIELD(GOLD_INC_MAX_TIME, Within{0, 5}))
