// The rows of the screen table for all pop-ups, those that tell of errors among them.
#pragma once

namespace Popups {

void addToScreenData();

}
