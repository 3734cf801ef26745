// Brings together what shows a callout: the table, the view of each type, and what the player has seen before.
#pragma once

namespace CalloutViews {

// From here on the managers of all screens show the game's callouts.
void connect();

} // namespace CalloutViews
