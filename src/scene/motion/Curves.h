// How a movement spreads over its time.
#pragma once

#include <string_view>

// Takes the share of the time that has passed and gives the share of the way, both 0 at the start and 1 at the end;
// some curves go beyond on the way.
using Curve = double (*)(double);

// "linear", "easeIn", "easeOut", "easeInOut", the same three with "Quad", "Back" and "Elastic" behind. Throws for
// others.
Curve curveNamed(std::string_view name);
