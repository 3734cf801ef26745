#include "game/core/Grid.h"

FIELDS(Grid, Container)
