// Whether the player is a tester or one of the game's makers: their events go to a place of their own.
#pragma once

bool SwrveExludeFromLiveCheck();
