// Plays a score into samples. The same score gives the same samples on every machine.
#pragma once

#include "Effects.h"

Stereo render(const Score& score);
