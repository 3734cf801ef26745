/*
 * Registers the two timings of the food counter as settings.
 */
#include "metagame/currencies/FoodController.h"

FIELDS(FoodController, Object, FIELD(FOOD_INC_SPEED, Within{0, 5}), FIELD(FOOD_INC_MAX_TIME, Within{0, 5}))
