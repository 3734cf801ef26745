// Logging in to Facebook and the game's server, and the screens that show it.
#include "app/actions/ActionHandlerMossbud.h"

const ActionTable ActionHandlerMossbud::LOGIN = {};
