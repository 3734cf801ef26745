// Analytics events that any game has.
#pragma once

#include <functional>
#include <string>

namespace SwrveHelper {

void doButtonEvent(const std::string& id);
void doCalloutEvent(const std::string& id);
// Somebody didn't answer in time: "timeout.facebook_login".
void doLoginTimeoutEvent(const std::string& id);
// Where in the world the player is, as far as the game's server has told; for whoever knows to hand in.
inline std::function<std::string()> sLocation;

// The very first launch: "load_started", "load_completed", "fb_login_pressed", "guest_login_pressed",
// "switch_to_real_user".
void doFirstLaunchEvent(const std::string& step);

} // namespace SwrveHelper
