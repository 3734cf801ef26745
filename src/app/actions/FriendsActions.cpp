// Requests to friends, high scores, sharing and rating.
#include "app/actions/ActionHandlerMossbud.h"

const ActionTable ActionHandlerMossbud::FRIENDS = {};
