// Opening, starting, restarting and leaving a level; the pet for it; what it achieved.
#include "app/actions/ActionHandlerMossbud.h"

const ActionTable ActionHandlerMossbud::LEVEL = {};
