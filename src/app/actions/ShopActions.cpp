// The ways to the shop, and buying with gold and with money.
#include "app/actions/ActionHandlerMossbud.h"

const ActionTable ActionHandlerMossbud::SHOP = {};
